/** Takes the focus from the field that is typed in, so the phone's keyboard goes. */
export function closeKeyboard() {
  const focused = document.activeElement
  if (focused instanceof HTMLElement) focused.blur()
}
