import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { WorkStoryDetailPage } from '@/article/detail/WorkStoryDetailPage'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { CommentDetailPage } from './CommentDetailPage'

vi.mock('@/net/ApiClient', { spy: true })

const said = (comment: string) => ({ from_user: '301', nickname: '小鱼', to_user_nickname: '林见鹿', comment })
const floor = {
  ...said('几点拍的呀'),
  floor_id: 5,
  sub_floor: [1, 2].map((id) => ({ ...said(`回答${id}`), sub_floor_id: id })),
}
const entry = () => WorksItem.of({ id: 'w1', type: '1', username: '201', commented_cnt: '4' })

let model: WorksItem

const generate = ({ name, arguments: args }: RouteArgs) => ({
  page:
    name === RouteTable.mainTabPage ? (
      <WorkStoryDetailPage model={model} />
    ) : (
      <CommentDetailPage {...(args as unknown as Parameters<typeof CommentDetailPage>[0])} />
    ),
  transition: PageRouteType.fade,
  duration: 0,
})

beforeEach(async () => {
  model = entry()
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: [floor, { ...said('前排'), floor_id: 4 }] }))
  vi.mocked(ApiClient.delete).mockResolvedValue(new ApiResponse('90'))
  navigator.start(generate, RouteTable.mainTabPage)
  await render(<PageStack />)
  await page.getByRole('button', { name: '1条回复＞' }).click()
  await expect.element(page.getByRole('heading', { name: '回复(2)' })).toBeVisible()
})

async function remove(text: string) {
  await page.getByRole('button', { name: new RegExp(`${text}$`) }).click()
  await page.getByRole('button', { name: '删除' }).click()
  await page.getByRole('button', { name: '确定' }).click()
}

it('continues a reply below the entry that was begun on the page of the top-level comment', async () => {
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90', { data: 9 }))
  const field = page.getByPlaceholder('说点什么...')
  await field.last().fill('傍晚')
  await page.getByRole('button', { name: '收起键盘' }).click()
  navigator.pop()
  await expect.element(page.getByRole('heading', { name: '回复(2)' })).not.toBeInTheDocument()
  await expect.element(field).toHaveValue('傍晚')
  await field.fill('傍晚六点')
  await page.getByRole('button', { name: '发送' }).click()
  await expect.element(page.getByRole('button', { name: '2条回复＞' })).toBeVisible()
  await expect.element(field).toHaveValue('')
  expect(vi.mocked(ApiClient.post).mock.lastCall?.[1]).toMatchObject({ comment: '傍晚六点', floor_id: 5 })
})

it('closes when the top-level comment itself is deleted, and its replies are no longer counted', async () => {
  await remove('几点拍的呀')
  await expect.poll(() => navigator.canPop).toBe(false)
  await expect.element(page.getByText('几点拍的呀')).not.toBeInTheDocument()
  await expect.element(page.getByText('前排')).toBeVisible()
  expect(model.commented_cnt).toBe('1')
})

it('closes when the top-level comment was deleted elsewhere, and turns the unsent reply into a comment on the entry', async () => {
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse(Answer.gone, {}, '这条评论已被删除'))
  const field = page.getByPlaceholder('说点什么...')
  await field.last().fill('傍晚')
  await page.getByRole('button', { name: '发送' }).click()
  await expect.poll(() => navigator.canPop).toBe(false)
  await expect.element(page.getByText('几点拍的呀')).not.toBeInTheDocument()
  expect(model.commented_cnt).toBe('1')
  await expect.element(field).toHaveValue('傍晚')
  await field.click()
  await expect.element(page.getByText('回复 @小鱼')).not.toBeInTheDocument()
})

it('closes when the last reply is deleted, and keeps the top-level comment', async () => {
  await remove('回答1')
  await expect.element(page.getByRole('heading', { name: '回复(1)' })).toBeVisible()
  await remove('回答2')
  await expect.poll(() => navigator.canPop).toBe(false)
  await expect.element(page.getByText('几点拍的呀')).toBeVisible()
  expect(model.commented_cnt).toBe('2')
})

it('likes a reply below its entry', async () => {
  vi.mocked(ApiClient.post)
    .mockReset()
    .mockResolvedValue(new ApiResponse('90', { data: { do_thumb_up: '1' } }))
  await page.getByRole('button', { name: /点赞/ }).last().click()
  const reply = { nid: 'w1', nid_type: '1', floor_id: 5, sub_floor_id: 2, thumb: '1' }
  await expect
    .poll(() => vi.mocked(ApiClient.post).mock.lastCall)
    .toMatchObject(['/comments/comment_sec_like/', reply, {}])
})
