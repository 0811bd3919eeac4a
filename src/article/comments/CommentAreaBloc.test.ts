import { expect, it, vi } from 'vitest'
import type { BlocStateBase } from '@/core/bloc/AppBloc'
import { BlankState, ListState, ValueState } from '@/core/bloc/states'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { CommentAreaBloc, CommentAreaEvent } from './CommentAreaBloc'

const text = { comment: '好看', to_user: '100000201', to_user_nickname: '林见鹿' }
const posted = (numbers: object) => expect.objectContaining({ value: expect.objectContaining({ ...numbers, ...text }) })

it.each<[string, { floor_id?: number }, ApiResponse, unknown]>([
  ['a new floor', {}, new ApiResponse('90', { data: 345 }), posted({ floor_id: 345, sub_floor: [] })],
  ['a reply', { floor_id: 12 }, new ApiResponse('90', { data: 345 }), posted({ floor_id: 12, sub_floor_id: 345 })],
  ['the number 0', {}, new ApiResponse('90', { data: 0 }), new ValueState({ value: '评论失败' })],
  ['something unreadable', {}, new ApiResponse('90', { data: 'x' }), new ValueState({ value: '评论失败' })],
  ['a refusal', {}, new ApiResponse('5008', { data: -1 }, '仅限关注'), new ValueState({ value: '仅限关注' })],
])('a post ends when it is answered by %s', async (_, floor, response, outcome) => {
  vi.spyOn(ApiClient, 'post').mockResolvedValue(response)
  const bloc = new CommentAreaBloc()
  const states: BlocStateBase[] = []
  bloc.stream.subscribe((state) => states.push(state))
  await bloc.add(new CommentAreaEvent({ nid: 'w2041', nid_type: '1', ...text, ...floor }))
  expect(states).toEqual([new BlankState(), outcome])
  expect(states[1] instanceof ListState).toBe(response.data === 345)
})
