import { createRef } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { requireLogin } from '@/auth/requireLogin'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { CommentItem } from '@/models/entries/CommentItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { DraftStore } from '@/storage/DraftStore'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { type CommentInput, CommentInputBar } from './CommentInputBar'

vi.mock('@/net/ApiClient', { spy: true })

const entry = WorksItem.of({ id: 'w1', type: '1', username: '201', nickname: '林见鹿' })
const comment = CommentItem.of({ floor_id: 12, from_user: '304', nickname: '唐果', comment: '好看' })

/** Ends the request that waits. */
let answer: (response: ApiResponse) => void
let number = 100

beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '301', nickname: '小鱼' })
  DraftStore.write('comment', undefined)
  vi.mocked(ApiClient.post).mockReset()
  vi.mocked(ApiClient.post).mockImplementation(
    () =>
      new Promise((resolve) => {
        answer = resolve
      }),
  )
})

const taken = () => new ApiResponse('90', { data: ++number })
const field = () => page.getByPlaceholder('说点什么...')
const sent = () => vi.mocked(ApiClient.post).mock.calls.map(([, request]) => request)

async function open() {
  const ref = createRef<CommentInput>()
  const screen = await render(<CommentInputBar ref={ref} entry={entry} />)
  return { ...screen, reply: () => ref.current?.open(comment) }
}

async function send(text?: string) {
  await field().click()
  if (text !== undefined) await field().fill(text)
  const before = sent().length
  await page.getByRole('button', { name: '发送' }).click()
  return () => expect.poll(sent).toHaveLength(before + 1)
}

it.each([
  ['the network fails', new ApiResponse('0', {}, '网络连接超时~'), '评论失败'],
  [
    'the author only accepts comments of followers',
    new ApiResponse(Answer.followersOnly, { data: -1 }, '仅限关注'),
    '仅限关注',
  ],
])('keeps the text when %s, and sends it again as it was', async (_, response, reason) => {
  await open()
  await (await send('好看'))()
  // Nothing else is sent meanwhile.
  await field().click()
  await expect.element(page.getByRole('button', { name: '发送' })).toBeDisabled()
  answer(response)
  await expect.element(page.getByRole('alert')).toHaveTextContent(reason)
  await expect.element(field()).toHaveValue('好看')
  await (await send())()
  answer(taken())
  await expect.element(field()).toHaveValue('')
  expect(sent()[1]).toEqual(sent()[0])
  expect(DraftStore.read('comment')).toBeUndefined()
})

it('restores the text if sending fails after the user has left, and clears it when it has arrived after all', async () => {
  const first = await open()
  await (await send('好看'))()
  await first.unmount()
  answer(new ApiResponse('0', {}, '网络连接超时~'))
  await expect.element(page.getByRole('alert')).toHaveTextContent('评论失败')
  const second = await open()
  await expect.element(field()).toHaveValue('好看')
  await (await send())()
  await second.unmount()
  await open()
  await expect.element(field()).toHaveValue('好看')
  answer(taken())
  await expect.element(field()).toHaveValue('')
})

const toSugar = { floor_id: 12, to_user: '304', to_user_nickname: '唐果' }

it('keeps the addressee of a reply until it has arrived, or the user has left the field', async () => {
  await SensitiveWordFilter.load()
  const first = await open()
  first.reply()
  await send('裸聊')
  await expect.element(page.getByRole('alert')).toHaveTextContent('评论不能含有敏感词组内容!')
  expect(sent()).toEqual([])
  await expect.element(field()).toHaveValue('裸聊')
  await (await send('聊聊'))()
  answer(new ApiResponse('0', {}, '网络连接超时~'))
  await expect.element(page.getByRole('alert')).toHaveTextContent('评论失败')
  await first.unmount()

  const second = await open()
  await (await send())()
  answer(taken())
  await expect.element(field()).toHaveValue('')
  await (await send('大家好'))()
  answer(taken())
  await expect.element(field()).toHaveValue('')

  second.reply()
  await userEvent.keyboard('还是大家好')
  await page.getByRole('button', { name: '收起键盘' }).click()
  await (await send())()
  const toAuthor = { to_user: '201', to_user_nickname: '林见鹿' }
  expect(sent()).toMatchObject([toSugar, toSugar, toAuthor, toAuthor])
  for (const request of sent().slice(2)) expect(request).not.toHaveProperty('floor_id', 12)
})

it('keeps the addressee of a text that is being sent when the user chooses another comment, and answers that one next', async () => {
  const { reply } = await open()
  await (await send('大家好'))()
  reply()
  await expect.element(page.getByRole('button', { name: '发送' })).toBeDisabled()
  answer(taken())
  await expect.element(field()).toHaveValue('')
  await expect.element(page.getByText('回复 @唐果')).toBeVisible()
  await userEvent.keyboard('你好')
  await page.getByRole('button', { name: '发送' }).click()
  await expect.poll(sent).toHaveLength(2)
  expect(sent()).toMatchObject([
    { to_user: '201', comment: '大家好' },
    { ...toSugar, comment: '你好' },
  ])
})

it('keeps what a guest has typed, and reopens the entry after the login', async () => {
  AppGlobals.currentUser = undefined
  const bar = <CommentInputBar ref={null} entry={entry} />
  const look = { transition: PageRouteType.fade, duration: 0 }
  navigator.start(({ name }) => ({ ...look, page: name === RouteTable.mainTabPage && bar }), RouteTable.mainTabPage)
  await render(<PageStack />)
  await send('好看')
  await expect.element(page.getByRole('alert')).toHaveTextContent('抱歉，您需要登录才能发表评论!')
  await expect.element(field()).toHaveValue('好看')
  expect(sent()).toEqual([])

  requireLogin(vi.fn())
  const login = navigator.top?.settings.arguments as { comeBack: () => unknown }
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
  login.comeBack()
  expect(ApiClient.get).toHaveBeenCalledWith('/works/independent_display/', { nid: 'w1', nid_type: '1' })
})
