import { beforeAll, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startTestPage } from '@/core/startTestPage'
import { AlertDialogs } from './AlertDialogs'

beforeAll(() => startTestPage())

it('hands over a code only as it stands, and only when it is complete', async () => {
  const onSubmit = vi.fn()
  AlertDialogs.showCodeInput({ mobile: '13812345678', onSubmit, onRequestCode: async () => true })
  const field = page.getByRole('textbox')
  const confirm = page.getByRole('button', { name: '确认' })
  await field.fill('123456')
  await expect.element(confirm).toBeEnabled()
  await field.fill('12345')
  await expect.element(confirm).toBeDisabled()
  await field.fill('123457')
  await confirm.click()
  expect(onSubmit.mock.calls).toEqual([['123457']])
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
