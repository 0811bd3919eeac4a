import { ApiClient } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'

/** Follows a user, or no longer. Answers whether he is followed now; nothing when the server did not take it. */
export async function postMyFocus(username: string, follows: boolean): Promise<boolean | undefined> {
  const request = { focus_user: username, focus: follows ? '1' : '0' }
  const response = await ApiClient.post('/usr/my_focus/', request, { toast: true })
  tellRefusal(response)
  if (!response.ok) return undefined
  // Not every server tells what holds now: then it is what was asked for.
  const { do_focus = request.focus } = (response.data ?? {}) as { do_focus?: string }
  return do_focus === '1'
}
