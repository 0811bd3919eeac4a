/*
 * Follows one reply from its notice to the new comment count, with the input page and both API
 * calls stubbed. The post is answered by hand, which makes the time of waiting visible to the
 * test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { CommentCountEvent, eventBus } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { CommentNotice } from '@/im/database/NoticeMessageRecord'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { replyToComment } from './replyToComment'

const notice = CommentNotice.of({
  nid: 'w1',
  nid_type: '1',
  from_username: '301',
  from_nickname: '小鱼',
  floor_id: '7',
})
const sign = page.getByRole('status')

beforeEach(() => startTestPage())

it('shows that a reply is being sent until the answer is there, and updates the comment count of its entry', async () => {
  vi.spyOn(navigator, 'push').mockResolvedValue('谢谢')
  // Receives the promise's `resolve`, so the server answers only when the test calls it.
  let answer = (_: ApiResponse) => {}
  vi.spyOn(ApiClient, 'post').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: { commented_cnt: '5' } }))
  const counted = vi.fn()
  eventBus.on(CommentCountEvent).subscribe(counted)

  // Not awaited: it can't finish before the answer given below.
  replyToComment(notice)
  await expect.element(sign).toHaveTextContent('评论中...')
  answer(new ApiResponse('90', { data: 8 }))
  await expect.element(sign).toHaveTextContent('评论成功')
  // The '5' comes from the stubbed `get`, not from the 8 that the post returned.
  await vi.waitFor(() => expect(counted).toHaveBeenCalledWith({ id: 'w1', count: '5' }))
})
