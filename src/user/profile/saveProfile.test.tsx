/*
 * Checks how saving a profile behaves around its requests: what is sent, what the signed-in
 * account and the stored draft hold afterwards, and which message appears. Some tests call the
 * save directly, others go through the rendered editor. They share the current user, the draft
 * store and the spied network client, so the setup before each test puts the user, the draft and
 * the post spy back to a known state. Answers are either given at once or held back, to look at
 * the time while a request is still running.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { DraftStore, profileDraft } from '@/storage/DraftStore'
import { EditProfilePage } from './EditProfilePage'
import { ProfileDraft } from './ProfileDraft'
import { saveProfile } from './saveProfile'

// With `spy`, the module keeps its real code and its exports can be watched. ApiResponse therefore
// still works as a real class in these tests.
vi.mock('@/net/ApiClient', { spy: true })

/**
 * Accounts differ only in their username. The nickname is the old one, so a saved "见鹿" can be told
 * apart.
 */
const account = (username: string) =>
  UserProfile.of({ username, nickname: '林见鹿', phone: '12000000201', wechat: '鹿', localType: '1' })

/**
 * Only these three fields count as changed. The other values in the requests come from `known`,
 * and `email`, which neither has, is sent as an empty string.
 */
const draft = ProfileDraft.of({ nickname: '见鹿', birth: '1990年05月20日', address: '浙江省,杭州市' })
const known = UserProfile.of({ nickname: '林见鹿', gender: '1', wechat: '鹿', real_name: '林鹿', phone: '12000000201' })
/**
 * `true` adds the request for photographers, so a save that succeeds posts twice.
 */
const save = () => saveProfile(draft, known, true)
const toasts = () => document.querySelector('[role=alert]')?.textContent

beforeEach(() => {
  vi.mocked(ApiClient.post).mockReset()
  AppGlobals.currentUser = account('201')
  // The stored draft equals the one that is saved. Only then does a successful save remove it.
  DraftStore.write(profileDraft, draft)
})

it('sends whole forms with the names of changed fields, keeps the rest of the account, and updates other views', async () => {
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90'))
  const shown = vi.fn()
  const subscription = AppGlobals.user.subscribe((user) => shown(user?.nickname))
  await save()
  // The promise of the save resolves before the delayed last step. The account is updated just
  // before this message is shown, so the checks below have to wait for it.
  await vi.waitFor(() => expect(toasts()).toBe('个人资料提交成功'))
  subscription.unsubscribe()
  expect(shown).toHaveBeenLastCalledWith('见鹿')
  const kept = { phone: '12000000201', wechat: '鹿', localType: '1' }
  expect(AppGlobals.currentUser).toMatchObject({ ...kept, nickname: '见鹿', location: '浙江省,杭州市' })
  expect(DraftStore.read(profileDraft)).toBeUndefined()
  const birth = '1990年05月20日'
  const basic = { status: '0', nickname: '见鹿', birth, gender: '1', wechat: '鹿', changed: ['nickname', 'birth'] }
  const work = { real_name: '林鹿', address: '浙江省,杭州市', phone: '12000000201', email: '' }
  // Compared as JSON text, because `toEqual` on objects would ignore the order of keys. The form
  // order matters here: `status` first, then the fields, then `changed`. `birth` belongs to both
  // requests and is named in both.
  expect(vi.mocked(ApiClient.post).mock.calls.map((call) => JSON.stringify(call[1]))).toEqual([
    JSON.stringify(basic),
    JSON.stringify({ status: '1', birth, ...work, changed: ['birth', 'address'] }),
  ])
})

it.each([
  { why: 'the network fails', refusal: new ApiResponse('0', {}, '网络未连接~'), told: '个人资料提交失败,请重试' },
  {
    why: 'the name is refused',
    refusal: new ApiResponse(Answer.notAllowed, { errmsg: '昵称不可用' }),
    told: '昵称不可用',
  },
])('keeps what was typed when $why', async ({ refusal, told }) => {
  // The first request is refused already, so nothing has been learned: the account keeps its old
  // nickname. The draft stays, since a refusal returns before the step that removes it.
  vi.mocked(ApiClient.post).mockResolvedValue(refusal)
  await save()
  expect(toasts()).toBe(told)
  expect(AppGlobals.currentUser?.nickname).toBe('林见鹿')
  expect(DraftStore.read(profileDraft)).toEqual(draft)
})

it('sends and stores nothing more after another user has signed in', async () => {
  // Replaced by the resolver of the request when the post is made, so the test decides when the
  // answer arrives.
  let arrive = (_response: ApiResponse) => {}
  vi.mocked(ApiClient.post).mockImplementation(() => new Promise((resolve) => (arrive = resolve)))
  const ended = save()
  // Waits in the queue behind the first save, but has already remembered account 201.
  const waiting = save()
  await vi.waitFor(() => expect(ApiClient.post).toHaveBeenCalled())
  AppGlobals.currentUser = account('202')
  arrive(new ApiResponse('90'))
  await Promise.all([ended, waiting])
  // The first save stops before its second request, and the waiting one before its first. That
  // leaves one post out of four.
  expect(ApiClient.post).toHaveBeenCalledOnce()
  // User 202 must not get the nickname "见鹿" from the draft of user 201.
  expect(AppGlobals.currentUser.nickname).toBe('林见鹿')
})

it('shows and sends unsaved changes of photographer fields in customer mode, too', async () => {
  const known = { username: '201', nickname: '林见鹿', email: 'old@example.com' }
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: known }))
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90'))
  // The changed email makes the field appear although the editor is opened for a customer. It
  // travels in the request with status "1", which a customer's save would otherwise leave out.
  DraftStore.write(profileDraft, ProfileDraft.of({ email: 'new@example.com', isSaved: '1' }))
  await render(<EditProfilePage isPhotographer={false} />)
  await expect.element(page.getByLabelText('电子邮箱')).toHaveValue('new@example.com')
  await page.getByRole('button', { name: '保存' }).click()
  await vi.waitFor(() =>
    expect(ApiClient.post).toHaveBeenCalledWith(
      '/usr/identify/',
      expect.objectContaining({ status: '1', email: 'new@example.com' }),
    ),
  )
})

it('opens the editor again only when the last save has ended', async () => {
  let arrive = (_response: ApiResponse) => {}
  vi.mocked(ApiClient.post).mockImplementation(() => new Promise((resolve) => (arrive = resolve)))
  // The setup before each test resets only `post`. Calls of `get` left from the test before would
  // break the check that nothing is loaded yet.
  vi.mocked(ApiClient.get)
    .mockReset()
    .mockResolvedValue(new ApiResponse('90', { data: { nickname: '见鹿' } }))
  const saved = saveProfile(draft, known, false)
  await render(<EditProfilePage isPhotographer={false} />)
  await vi.waitFor(() => expect(ApiClient.post).toHaveBeenCalled())
  // The save is still unanswered. A profile loaded now could hold the old values.
  expect(ApiClient.get).not.toHaveBeenCalled()
  arrive(new ApiResponse('90'))
  await saved
  await expect.element(page.getByLabelText('昵称')).toHaveValue('见鹿')
  // The finished save has removed its draft, so there is nothing to discard.
  await expect.element(page.getByRole('button', { name: '放弃修改' })).not.toBeInTheDocument()
})

it('stores no draft if nothing was changed, even if the save has failed', async () => {
  // Removes the draft from the setup, so the editor starts without changes.
  DraftStore.write(profileDraft, undefined)
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: known }))
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse(Answer.notAllowed))
  await render(<EditProfilePage isPhotographer={false} />)
  await page.getByRole('button', { name: '保存' }).click()
  // The refusal carries no message of its own, so the general text is shown.
  await vi.waitFor(() => expect(toasts()).toBe('个人资料提交失败,请重试'))
  expect(DraftStore.read(profileDraft)).toBeUndefined()
})
