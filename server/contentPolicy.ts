/**
 * What pages and their workers may load: from this address alone, and what the app makes itself. A card in a chat, or a text, could
 * else have a phone call somebody who then knows where its user is, and when he reads.
 */
export const contentPolicy = {
  'content-security-policy': [
    "default-src 'self' blob: data:",
    "script-src 'self' 'unsafe-inline' 'wasm-unsafe-eval' blob:",
    "style-src 'self' 'unsafe-inline'",
    "object-src 'none'",
    "base-uri 'none'",
  ].join('; '),
}
