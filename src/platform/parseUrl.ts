/** Undefined for a text that is no address. Not by `URL.canParse`, which is missing on iPhones that stay at iOS 16. */
export function parseUrl(text: string, base?: string): URL | undefined {
  try {
    return new URL(text, base)
  } catch {
    return undefined
  }
}
