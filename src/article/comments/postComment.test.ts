import { expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { postComment } from './postComment'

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
  expect(answer).toEqual(typeof outcome === 'string' ? outcome : expect.objectContaining(outcome))
})
