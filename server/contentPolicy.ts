/**
 * Content security policy: pages and their workers load only from this address, and what the app makes itself. Else a picture address in a
 * chat or a text could make phones call another server, which would learn where the user is and when they read.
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
