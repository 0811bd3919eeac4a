/*
 * Opens the dialogs on one shared page and answers them by their buttons. The first test follows a
 * code from the field to `onSubmit`; the second compares where the two answers stand. Each one
 * ends with the dialog gone, so that the next finds a single one.
 */
import { beforeAll, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startTestPage } from '@/core/startTestPage'
import { AlertDialogs } from './AlertDialogs'
import { ConfirmDialog } from './ConfirmDialog'

beforeAll(() => startTestPage())

it('submits the code as it is at the tap, and only when it is complete', async () => {
  const onSubmit = vi.fn()
  AlertDialogs.showCodeInput({ mobile: '13812345678', onSubmit, onRequestCode: async () => true })
  const field = page.getByRole('textbox')
  const confirm = page.getByRole('button', { name: '确认' })
  await field.fill('123456')
  // Shortens a code that was complete: a tap that still saw the former six digits would submit
  // them.
  await field.fill('12345')
  await confirm.click()
  expect(onSubmit).not.toHaveBeenCalled()
  // Differs from the first code in its last digit, which shows that the latest text is submitted.
  await field.fill('123457')
  await confirm.click()
  expect(onSubmit.mock.calls).toEqual([['123457']])
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it.each([
  [
    'a question',
    () => AlertDialogs.showAlert({ content: '是否删除该订单？', confirmText: '删除', onConfirm() {} }),
    '删除',
  ],
  ['a plain one', () => ConfirmDialog.show('发送失败，重新发送?', { cancelText: '取消' }), '确定'],
])('puts 取消 left of the answer that acts: %s', async (_, ask, acting) => {
  ask()
  const [left, right] = [page.getByRole('button', { name: '取消' }), page.getByRole('button', { name: acting })]
  const sideOf = (answer: typeof left) => answer.element().getBoundingClientRect().left
  await expect.element(left).toBeVisible()
  expect(sideOf(left)).toBeLessThan(sideOf(right))
  await left.click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
