/** Puts the cursor into the first empty field of the form on top: it has to be filled in before anything is sent. */
export function askForMissing() {
  const form = Array.from(document.forms).at(-1)
  form?.querySelector<HTMLInputElement>('input:placeholder-shown')?.focus()
}
