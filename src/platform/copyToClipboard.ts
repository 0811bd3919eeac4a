/** Returns whether the text was copied: only then tell the user so. */
export async function copyToClipboard(text = ''): Promise<boolean> {
  try {
    await window.navigator.clipboard.writeText(text)
    return true
  } catch {
    // On plain http, as in a home network, browsers hide the clipboard; copying a selection still works.
    return copySelection(text)
  }
}

function copySelection(text: string): boolean {
  const field = document.createElement('textarea')
  field.value = text
  // Keeps the keyboard down.
  field.readOnly = true
  field.style.cssText = 'position: fixed; top: 0; opacity: 0'
  const focused = document.activeElement
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (focused instanceof HTMLElement) focused.focus()
  return copied
}
