/** Keeps a text as long as the page is open. Phones discard a page whose user reads a message: the next one has it again. */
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
      // Nothing may be stored: it has to be typed again.
    }
  },
})
