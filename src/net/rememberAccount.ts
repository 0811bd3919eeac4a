import { ApiClient } from './ApiClient'

/**
 * May this still leave? Remembers who is signed in; the result tells whether he still is. Ask it before anything goes out that took
 * time to put together, as a form with photos: on the same page somebody else may have logged in since.
 */
export function rememberAccount(read = ApiClient.currentUsername): () => boolean {
  const account = read()
  return () => read() === account
}
