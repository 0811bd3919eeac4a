/** The digits of a number as users type or paste it: contacts have +86 138-0013-8000. Any other text is only trimmed. */
export function plainNumber(typed: string): string {
  const text = typed.trim()
  const digits = text.replace(/[\s+()-]/g, '')
  return /^\d+$/.test(digits) ? digits.replace(/^86(?=1\d{10}$)/, '') : text
}
