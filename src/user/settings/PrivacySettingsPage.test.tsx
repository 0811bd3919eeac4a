import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { PrivacySettingsPage } from './PrivacySettingsPage'

it('sends what was tapped alone, each tap after the one before, and turns back what was refused', async () => {
  const stored = { allow_fans_comment_me: '0', allow_my_focus_at_me: '1', dont_recommend_to_addr_book: '0' }
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: stored }))
  const answers: ((response: ApiResponse) => void)[] = []
  const post = vi.spyOn(ApiClient, 'post').mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
  await render(<PrivacySettingsPage title="隐私设置" />)
  const comments = page.getByRole('switch', { name: '只允许关注我的人评论我' })
  const mentions = page.getByRole('switch', { name: '只允许我关注的人@我' })
  await comments.click()
  await mentions.click()
  expect(post).toHaveBeenCalledTimes(1)
  answers[0]?.(new ApiResponse('90', {}))
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(2))
  expect(post.mock.calls).toEqual([
    ['/usr/set_privacy/', { allow_fans_comment_me: '1' }],
    ['/usr/set_privacy/', { allow_my_focus_at_me: '0' }],
  ])
  answers[1]?.(new ApiResponse(Answer.serverFault, {}))
  await expect.element(mentions).toHaveAttribute('aria-checked', 'true')
  await expect.element(comments).toHaveAttribute('aria-checked', 'true')
})
