/*
 * Checks what the certification page shows for combinations of opening reason and server status,
 * that a known application clears the local draft, and that the user's mode changes only on a
 * successful answer. The API client is a spy, so each test sets the answers of `get` and `post`
 * itself. Here '90' stands for a successful response and '0' for a failed one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { applicationDraft, DraftStore } from '@/storage/DraftStore'
import { AuthCameristType } from './CertificationStatusBloc'
import { CertificationStatusPage } from './CertificationStatusPage'

vi.mock('@/net/ApiClient', { spy: true })

const { FirstEnter, AgainAuth, ShowProgress } = AuthCameristType
const answer = (status: unknown) =>
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: { status, fail_text: '请换一张' } }))
const signIn = () => {
  AppGlobals.currentUser = UserProfile.of({ username: '100000301', is_show_camerist: '0', localType: '0' })
}

// Clearing the calls matters for the last test, which counts the posts from the start.
beforeEach(() => {
  vi.mocked(ApiClient.post).mockClear()
  startTestPage()
  signIn()
})

// Status values arrive as numbers or strings, and both forms have to work. 4 and a missing status
// have no step, so the load counts as failed. The last two rows show the type overruling the
// status: `AgainAuth` gives the form despite '3', and `ShowProgress` the progress despite 0.
it.each([
  [FirstEnter, 0, '摄影师商户入驻申请'],
  [FirstEnter, '1', '审核进度'],
  [FirstEnter, '2', '审核通过'],
  [FirstEnter, 3, '审核失败'],
  [FirstEnter, 4, '加载失败'],
  [FirstEnter, undefined, '加载失败'],
  [AgainAuth, '3', '摄影师商户入驻申请'],
  [ShowProgress, 0, '审核进度'],
])('opened as %s with the status %s it shows %s', async (typeIn, status, title) => {
  // The approved page renews the session as soon as it appears, so even this test needs an answer
  // for `post`.
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('0'))
  answer(status)
  await render(<CertificationStatusPage typeIn={typeIn} />)
  await expect.element(page.getByText(title, { exact: true })).toBeVisible()
})

it('deletes the draft of an application that the server has, also from another phone', async () => {
  DraftStore.write(applicationDraft, { real_name: '于小鱼' })
  answer('1')
  await render(<CertificationStatusPage typeIn={FirstEnter} />)
  await expect.poll(() => DraftStore.read(applicationDraft)).toBeUndefined()
})

// Four posts take place: one on mounting, and one for each of the three taps. The first two fail,
// the third succeeds after the user has gone, and the last one succeeds.
it('changes the user to a photographer only after the server has answered, and not after a logout', async () => {
  answer('2')
  const post = vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('0'))
  // Puts a page on the navigator's stack, so that the closing at the end can be seen as a stack of
  // one page.
  navigator.push(RouteTable.authCameristPage, { typeIn: FirstEnter })
  await render(<CertificationStatusPage typeIn={FirstEnter} />)
  const change = page.getByRole('button', { name: '切换至摄影师模式' })
  await change.click()
  await expect.element(page.getByText('切换失败，请重试')).toBeVisible()
  expect(AppGlobals.currentUser).toMatchObject({ is_show_camerist: '0', localType: '0' })

  // Simulates a logout while the request is on its way: the answer is good, but there is no user
  // left to change.
  post.mockImplementation(async () => {
    AppGlobals.currentUser = undefined
    return new ApiResponse('90', { data: { nickname: '小鱼' } })
  })
  await change.click()
  await expect.poll(() => post.mock.calls.length).toBe(3)
  expect(AppGlobals.currentUser).toBeUndefined()

  // The third attempt did not count as a renewal, so the next tap asks the server again.
  signIn()
  post.mockResolvedValue(new ApiResponse('90', { data: { nickname: '小鱼' } }))
  await change.click()
  await vi.waitFor(() => expect(navigator.pages).toHaveLength(1))
  expect(AppGlobals.currentUser).toMatchObject({ nickname: '小鱼', is_show_camerist: '1', localType: '1' })
})
