import { ApiClient } from '@/net/ApiClient'

/** Sends the invitation code of a new user. If that fails, the user is signed in all the same. */
export const sendInvitation = (code: string) =>
  ApiClient.post('/activity/register_code_v1/', { invite_code: code }, { toast: true })
