import { ApiClient } from './ApiClient'
import { rememberAccount } from './rememberAccount'

const most = 10
/** Milliseconds between two tries. */
const pause = 5000

/**
 * For requests in the background, which no user can repeat: tries again if no answer comes, as long as the same user is signed in. `toast`
 * shows the first failure.
 */
export async function postUntilAnswered(path: string, params: object, { toast = false } = {}) {
  const isSameAccount = rememberAccount()
  for (let tries = 0; tries < most && isSameAccount(); tries++) {
    const { isUnanswered } = await ApiClient.post(path, params, { toast: toast && tries === 0 })
    if (!isUnanswered) return
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
}
