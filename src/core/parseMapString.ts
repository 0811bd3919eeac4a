/*
 * Map text: `{key: value, key: value}` on one line, without quotes. Notices, cards, team roles and the stored account use it.
 * ", " and ": " are its separators. Inside a value, writers replace that space by a no-break space, which looks the same.
 */

/** Reads map text. Any other text gives an empty map. */
export function parseMapString(text: string | undefined): Record<string, string> {
  const pieces = (text ?? '').slice(1, -1).split(', ')
  const entries = pieces.map((piece) => piece.split(': ')).filter((parts) => parts.length > 1)
  return Object.fromEntries(entries.map(([key, value]) => [key, value]))
}

/** Writes map text. Keys without a value are left out. */
export function toMapText(map: Record<string, unknown>): string {
  const entries = Object.entries(map).filter(([, value]) => value !== undefined && value !== null)
  return `{${entries.map(([key, value]) => `${key}: ${keepTogether(String(value))}`).join(', ')}}`
}

const keepTogether = (value: string) => value.replace(/([,:]) /g, '$1\u00a0')
