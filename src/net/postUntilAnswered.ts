import { ApiClient } from './ApiClient'
import { rememberAccount } from './rememberAccount'

const most = 10
/** Milliseconds between two tries. */
const pause = 5000

/** For requests in the background, which no user can repeat: tries again if no answer comes, as long as the same user is signed in. */
export async function postUntilAnswered(path: string, params: object) {
  const isSameAccount = rememberAccount()
  for (let tries = 0; tries < most && isSameAccount(); tries++) {
    const { isUnanswered } = await ApiClient.post(path, params)
    if (!isUnanswered) return
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
}
