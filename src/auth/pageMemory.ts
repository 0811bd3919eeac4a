/** Keeps a text across reloads of the page: a phone may discard the page while the user reads an SMS. */
export const pageMemory = (key: string) => ({
  get(): string {
    try {
      return sessionStorage.getItem(key) ?? ''
    } catch {
      return ''
    }
  },

  keep(text: string) {
    try {
      sessionStorage.setItem(key, text)
    } catch {
      // Storage is blocked: after a reload, the user has to type the text again.
    }
  },
})
