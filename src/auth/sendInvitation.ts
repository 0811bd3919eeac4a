import { postUntilAnswered } from '@/net/postUntilAnswered'

/** Sends the invitation code of a new user, who is signed in whether or not that succeeds. The inviter's reward depends on it. */
export const sendInvitation = (code: string) =>
  postUntilAnswered('/activity/register_code_v1/', { invite_code: code }, { toast: true })
