/*
 * Drives the search bar in a browser with real key and composition events, and checks what reaches
 * its callbacks. Without a `value`, the bar keeps the typed text itself.
 */
import { expect, it, vi } from 'vitest'
import { cdp, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { SearchInputBar } from './SearchInputBar'

interface InputMethod {
  send(method: string, parameters: object): unknown
}

it('searches with the search key, not with the Enter that ends a word of an input method', async () => {
  const search = vi.fn()
  const screen = await render(<SearchInputBar hint="搜索" onSearch={search} />)
  const field = screen.getByPlaceholder('搜索')
  const inputMethod = cdp() as unknown as InputMethod
  await field.click()
  await inputMethod.send('Input.imeSetComposition', { text: 'hanfu', selectionStart: 5, selectionEnd: 5 })
  // The event of a key that the input method (IME) handles.
  const taken = { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 229 }
  // The composition is still open here, so this Enter belongs to the input method and must not
  // submit the form.
  await inputMethod.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', ...taken })
  await inputMethod.send('Input.insertText', { text: '汉服' })
  await expect.element(field).toHaveValue('汉服')
  expect(search).not.toHaveBeenCalled()

  // No word is being composed now, so Enter submits the form once and closing the keyboard takes
  // the focus away.
  await userEvent.keyboard('{Enter}')
  expect(search.mock.calls).toEqual([['汉服']])
  await expect.element(field).not.toHaveFocus()

  await screen.getByRole('button', { name: '清空' }).click()
  await expect.element(field).toHaveValue('')
})

it('calls `onTyped` without the blank that a keyboard has added to the word', async () => {
  const tell = vi.fn()
  // Polled below, because even a pause of 0 tells the word from a timer.
  const screen = await render(<SearchInputBar hint="搜索" onTyped={tell} pause={0} />)
  await screen.getByPlaceholder('搜索').fill('小鱼 ')
  await expect.poll(() => tell.mock.calls).toEqual([['小鱼']])
})
