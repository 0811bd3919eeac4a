/** A phone number, or another one, as people type and paste it: contacts write +86 138-0013-8000. Any other text stays. */
export function plainNumber(typed: string): string {
  const text = typed.trim()
  const digits = text.replace(/[\s+()-]/g, '')
  return /^\d+$/.test(digits) ? digits.replace(/^86(?=1\d{10}$)/, '') : text
}
