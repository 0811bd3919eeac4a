import { ApiClient } from '@/net/ApiClient'
import { rememberAccount } from '@/net/rememberAccount'

const most = 10
/** Milliseconds between two tries. */
const pause = 5000

/**
 * Sends the invitation code of a new user, who is signed in whether or not that succeeds. It is repeated if no answer comes: without the
 * code, the inviter gets no reward.
 */
export async function sendInvitation(code: string) {
  const isSameAccount = rememberAccount()
  for (let tries = 0; tries < most && isSameAccount(); tries++) {
    const { isUnanswered } = await ApiClient.post('/activity/register_code_v1/', { invite_code: code })
    if (!isUnanswered) return
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
}
