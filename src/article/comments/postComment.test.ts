/*
 * Checks how the answer to a post becomes a comment or an error text, and how comments sent one
 * after another change the count of their entry. A spy on `ApiClient.post` gives the answers,
 * while the code above it runs as usual.
 */
import { expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import { WorksItem } from '@/models/entries/WorksItem'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { postComment } from './postComment'
import { sendComment } from './sendComment'

const text = { comment: '好看', to_user: '100000201', to_user_nickname: '林见鹿' }

it.each<[string, { floor_id?: number }, ApiResponse, unknown]>([
  ['a new floor', {}, new ApiResponse('90', { data: 345 }), { ...text, floor_id: 345, sub_floor: [] }],
  ['a reply', { floor_id: 12 }, new ApiResponse('90', { data: 345 }), { ...text, floor_id: 12, sub_floor_id: 345 }],
  ['the number 0', {}, new ApiResponse('90', { data: 0 }), '评论失败'],
  ['something unreadable', {}, new ApiResponse('90', { data: 'x' }), '评论失败'],
  ['a refusal', {}, new ApiResponse(Answer.followersOnly, { data: -1 }, '仅限关注'), '仅限关注'],
])('a post is answered by %s', async (_, floor, response, outcome) => {
  vi.spyOn(ApiClient, 'post').mockResolvedValue(response)
  const answer = await postComment({ nid: 'w2041', nid_type: '1', ...text, ...floor })
  // A failure is compared as a whole string. A comment is compared by the listed fields only,
  // since it also carries the time and the user.
  expect(answer).toEqual(typeof outcome === 'string' ? outcome : expect.objectContaining(outcome))
})

it('counts each comment once, though servers may number them anew for each entry and each floor', async () => {
  vi.spyOn(ApiClient, 'post').mockResolvedValue(new ApiResponse('90', { data: 1 }))
  const [one, other] = ['w1', 'w2'].map((id) => WorksItem.of({ id, commented_cnt: '0' })) as [WorksItem, WorksItem]
  await sendComment(one, { comment: '好看' })
  await sendComment(one, { comment: '好看' })
  await sendComment(one, { comment: '谢谢', floor_id: 1 })
  await sendComment(other, { comment: '好看' })
  // All four posts get the number 1. For `one`, the two new floors share a place and count once,
  // and the reply below floor 1 adds another, which makes 2.
  expect([one.commented_cnt, other.commented_cnt]).toEqual(['2', '1'])
})
