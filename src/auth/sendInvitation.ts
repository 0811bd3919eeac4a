import { ApiClient } from '@/net/ApiClient'

/** Tells the server by whose invitation a new user came. Whatever becomes of it, he is in. */
export const sendInvitation = (code: string) =>
  ApiClient.post('/activity/register_code_v1/', { invite_code: code }, { toast: true })
