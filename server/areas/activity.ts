import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'

/** Invitations, rewards and activities. */
export function activityArea(server: LocalServer) {
  server.on('POST', '/activity/register_code_v1/', 'user', (call) => {
    if (!server.accounts.acceptInvitation(call.me, call.text('invite_code'))) throw new Refusal('4001', '邀请码无效')
  })
}
