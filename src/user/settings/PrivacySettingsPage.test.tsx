/*
 * Checks when the privacy switches are saved and what the request contains. Each test opens the
 * page on the same stored values, taps one switch, and then closes the page or sends the app to
 * the background.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { appLifecycle } from '@/platform/appWindow'
import { SystemSettingsStore } from '@/storage/SystemSettingsStore'
import { PrivacySettingsPage } from './PrivacySettingsPage'

const stored = { allow_fans_comment_me: '0', allow_my_focus_at_me: '1', dont_recommend_to_addr_book: '0' }
/**
 * "1" is on, so this is the state after one tap on the comment switch.
 */
const commentsOff = { ...stored, allow_fans_comment_me: '1' }

const open = async (answer = new ApiResponse('90', {})) => {
  // Reset on each opening, so that the counts below include only this test's requests.
  const post = vi.spyOn(ApiClient, 'post').mockReset().mockResolvedValue(answer)
  await render(<PrivacySettingsPage title="隐私设置" />)
  return { post, comments: page.getByRole('switch', { name: '只允许关注我的人评论我' }) }
}

beforeEach(() => {
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: stored }))
})

it('saves all switches when the page closes, names the changed ones, also when they were refused', async () => {
  const { post, comments } = await open(new ApiResponse(Answer.notAllowed, { errmsg: '稍后再试' }))
  const pop = vi.spyOn(navigator, 'pop')
  await comments.click()
  // A tap alone changes only the page.
  expect(post).not.toHaveBeenCalled()
  await page.getByRole('button', { name: '返回' }).click()
  expect(pop).toHaveBeenCalled()
  // The values are stored on the phone before the request is made, so they are there even though
  // the server refuses them.
  expect(SystemSettingsStore.load()).toEqual(commentsOff)
  await expect.element(page.getByRole('alert')).toHaveTextContent('「只允许关注我的人评论我」未保存，稍后再试')
  // All switches are sent, but only the tapped one is named as changed.
  expect(post.mock.calls).toEqual([['/usr/set_privacy/', { ...commentsOff, changed: ['allow_fans_comment_me'] }]])
})

it('saves changed switches when the app goes to the background', async () => {
  const { post, comments } = await open()
  await comments.click()
  appLifecycle.next('paused')
  await vi.waitFor(() => expect(post).toHaveBeenCalledOnce())
  await page.getByRole('button', { name: '返回' }).click()
  // Closing saves once more. The early save has made the new values the stored ones, so `changed`
  // is empty this time.
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(2))
  expect(post.mock.calls.map(([, body]) => body)).toEqual([
    { ...commentsOff, changed: ['allow_fans_comment_me'] },
    { ...commentsOff, changed: [] },
  ])
})
