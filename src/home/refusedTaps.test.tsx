import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { Answer } from '@/agreed/answers'
import { AppGlobals } from '@/models/AppGlobals'
import { CircleItem } from '@/models/entries/CircleItem'
import { DynamicPost } from '@/models/entries/DynamicPost'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { toggleFollow } from '@/people/toggleFollow'
import { toggleLike } from '@/works/toggleLike'
import { toggleMembership } from './circles/toggleMembership'

it.each([
  { tap: 'a follow', send: () => toggleFollow({ username: '201' }) },
  { tap: 'a like', send: () => toggleLike(DynamicPost.of({ id: 'a', username: '201' })) },
  { tap: 'a circle', send: () => toggleMembership(CircleItem.of({ circle_id: '1', circle_name: '海边' })) },
])('shows the reason of the server when $tap is refused', async ({ tap, send }) => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  const errmsg = `${tap}: 没有此用户`
  vi.spyOn(ApiClient, 'post').mockResolvedValue(new ApiResponse(Answer.notAllowed, { errmsg }))
  send()
  await expect.element(page.getByRole('alert')).toHaveTextContent(errmsg)
})
