import { ApiClient } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'

/** Follows or unfollows a user. Resolves with whether the user is followed now, or with nothing if the request failed. */
export async function postMyFocus(username: string, follows: boolean): Promise<boolean | undefined> {
  const request = { focus_user: username, focus: follows ? '1' : '0' }
  const response = await ApiClient.post('/usr/my_focus/', request, { toast: true })
  tellRefusal(response)
  if (!response.ok) return undefined
  // Not every server sends the new state: without it, the requested one counts.
  const { do_focus = request.focus } = (response.data ?? {}) as { do_focus?: string }
  return do_focus === '1'
}
