const key = 'mobile'

/** The number that a code was sent to. Phones discard a page whose user reads the message: the next one has it again. */
export const numberInUse = {
  get(): string {
    try {
      return sessionStorage.getItem(key) ?? ''
    } catch {
      return ''
    }
  },

  keep(mobile: string) {
    try {
      sessionStorage.setItem(key, mobile)
    } catch {
      // Nothing may be stored: the number has to be typed again.
    }
  },
}
