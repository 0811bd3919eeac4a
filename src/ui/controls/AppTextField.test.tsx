/*
 * Checks the length limit, the selection at the first tap and the clear button of the text field
 * in a browser. A small parent holds the value, because the field shows only what its parent
 * passes back after `onChange`. Composition is sent through the browser's debugging protocol, so
 * that unfinished words reach the field as from an input method.
 */
import { useState } from 'react'
import { expect, it } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { AppTextField } from './AppTextField'

interface InputMethod {
  send(method: 'Input.imeSetComposition', word: { text: string; selectionStart: number; selectionEnd: number }): unknown
  send(method: 'Input.insertText', word: { text: string }): unknown
}

const inputMethod = cdp() as unknown as InputMethod
const compose = (text: string) =>
  inputMethod.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })

function Field({ start, ...options }: { start: string; lines?: number; selectsText?: boolean }) {
  const [text, setText] = useState(start)
  return <AppTextField hint="标题" maximumLength={4} value={text} onChange={setText} {...options} />
}

it('does not cut a word until the input method has finished it', async () => {
  const screen = await render(<Field start="杭州" />)
  const field = screen.getByPlaceholder('标题')
  await field.click()
  // Two characters and these five exceed the limit of 4, yet all stay while the word is open. The
  // finished word makes five, and the last one is cut.
  await compose('xi’hu')
  await expect.element(field).toHaveValue('杭州xi’hu')
  await inputMethod.send('Input.insertText', { text: '西湖边' })
  await expect.element(field).toHaveValue('杭州西湖')
})

it('replaces the text if it `selectsText`, and puts the cursor into the field that was emptied', async () => {
  const screen = await render(<Field start="1000" selectsText />)
  await screen.getByPlaceholder('标题').click()
  // Polled, because the field selects its text in a timer after the focus.
  await expect.poll(() => String(window.getSelection())).toBe('1000')
  await userEvent.keyboard('1200')
  await expect.element(screen.getByPlaceholder('标题')).toHaveValue('1200')
  ;(document.activeElement as HTMLElement).blur()
  // The field was blurred just before, so the 9 below arrives only if the clear button gives the
  // focus back.
  await screen.getByRole('button', { name: '清空' }).click()
  await userEvent.keyboard('9')
  await expect.element(screen.getByPlaceholder('标题')).toHaveValue('9')
})

it('tells the user that a long text has been cut', async () => {
  // More than one line renders the growing text area instead of the input, so the limit is checked
  // there too.
  const screen = await render(<Field start="" lines={4} />)
  await screen.getByPlaceholder('标题').fill('杭州西湖边')
  await expect.element(screen.getByPlaceholder('标题')).toHaveValue('杭州西湖')
  await expect.element(page.getByText('最多只能输入4字')).toBeVisible()
})
