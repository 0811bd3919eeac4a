import { ApiClient } from './ApiClient'

/**
 * Remembers the signed-in user; the result tells whether it is still the same one. Ask it before sending what took time to prepare,
 * such as a form with photos: another user may have logged in on the same page since.
 */
export function rememberAccount(read = ApiClient.currentUsername): () => boolean {
  const account = read()
  return () => read() === account
}
