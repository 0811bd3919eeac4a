/*
 * Drives the article editor in a browser and checks what would reach the server. The photo picker
 * is mocked, and `ApiClient.post` is answered locally: a `FormData` is taken for a photo and
 * anything else for the article. The mock notes what came in `sent`, `article` and `kept`, and
 * `beforeEach` resets the stored draft and the records that the tests rely on.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { pickImages } from '@/media/picker/pickImages'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { DraftStore } from '@/storage/DraftStore'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ArticlePublishScreen } from './ArticlePublishScreen'

vi.mock('@/media/picker/pickImages')
// With `spy`, the module keeps its real code, so `ApiResponse` works as usual and only `post` gets
// a substitute below.
vi.mock('@/net/ApiClient', { spy: true })

/** Names of photos that do not arrive. */
const lost = new Set<string>()
let sent: string[] = []
let article: Record<string, unknown> | undefined
/** The stored draft at the moment when the article is sent: what a restart after a crash would restore. */
let kept = ''

beforeEach(() => {
  startTestPage()
  DraftStore.write('article', undefined)
  lost.clear()
  sent = []
  article = undefined
  // A reset also drops answers queued with `mockResolvedValueOnce` that a failed test did not use
  // up.
  vi.mocked(pickImages).mockReset()
  vi.mocked(ApiClient.post).mockImplementation(async (_, given) => {
    if (!(given instanceof FormData)) {
      article = given as typeof article
      // Read at this very moment, because the draft is gone once publishing has succeeded.
      kept = JSON.stringify(PreferencesStore.getJson('draft guest article'))
      return new ApiResponse('90')
    }
    const { name } = given.get('image') as File
    sent.push(name)
    return lost.has(name) ? new ApiResponse('0') : new ApiResponse('90', { data: `files/${name}` })
  })
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const title = () => page.getByPlaceholder('请填写主标题(必须)')
/**
 * `block` counts the edit buttons, not the blocks. The title has no such button, so 0 is the first
 * block below it.
 */
const choose = async (block: number, item: string) => {
  await button('编辑').nth(block).click()
  const menu = page.getByRole('dialog')
  await menu.getByRole('button', { name: item }).click()
  // Wait until it has faded out: else it could be mistaken for the next menu.
  await expect.element(menu).not.toBeInTheDocument()
}

it('publishes the blocks in their order, and after a failure sends only what has not arrived', async () => {
  const files = await Promise.all(['a', 'b', 'c'].map((name) => makeTestPhoto(name)))
  const [a, b, c] = await Promise.all(files.map((file) => photoLibrary.add(file, 'phone')))
  if (!a || !b || !c) throw new Error('No photos')
  navigator.push(RouteTable.userPublishArticlePage)
  await render(<ArticlePublishScreen />)
  await title().fill('西湖')
  await button('完成').click()

  vi.mocked(pickImages).mockResolvedValueOnce([a, b])
  await choose(0, '插入图片')
  await expect.element(button('删除 a')).toBeVisible()
  // The second time, this changes the group that is now below the block.
  vi.mocked(pickImages).mockResolvedValueOnce([b, c, a])
  await choose(0, '插入图片')
  expect(pickImages).toHaveBeenLastCalledWith(9, { picked: [a, b] })
  await button('删除 a').click()
  // The edit buttons now belong to the first subtitle, the photo group and the paragraph. So 2 is
  // the paragraph, and the new subtitle comes below it, as the second field with that placeholder.
  await choose(2, '插入标题')
  await page.getByPlaceholder('请填写副标题').nth(1).fill('日落')
  // Removes the first subtitle. What remains is the group with b and c, the empty paragraph and
  // the new subtitle, the order that `body` expects.
  await choose(0, '删除')

  lost.add('c')
  await button('立刻发布').click()
  await expect.element(page.getByText('发送失败，重新发送?')).toBeVisible()
  // Photos may arrive in any order, hence the sorting. It works in place, so `sent` itself is now
  // b, c, on which the later check for b, c, c builds. The article must not be sent while one of
  // its photos is missing.
  expect([sent.sort(), article]).toEqual([['b', 'c'], undefined])
  lost.clear()
  await button('确定').click()
  await expect.element(page.getByText('发布成功')).toBeVisible()
  // The first b and c are from the failed attempt. The retry adds only c, because the draft
  // already knows the address of b.
  expect(sent).toEqual(['b', 'c', 'c'])
  const body = [{ imgs: ['files/b', 'files/c'] }, { content: '' }, { subtitle: '日落' }]
  expect(article).toMatchObject({ title: '西湖', place_name: '', place_lal: '0,0', tags: [], at_friend: [] })
  expect(JSON.parse(String(article?.body))).toEqual(body)
  // The stored draft must hold both addresses and the draft's id before the article goes out, so
  // that a restart could send the same article again without new uploads.
  for (const part of ['files/b', 'files/c', String(article?.draft_id)]) expect(kept).toContain(part)
  expect(DraftStore.read('article')).toBeUndefined()
  await expect.poll(() => navigator.top?.settings.name).not.toBe(RouteTable.userPublishArticlePage)
})

it('publishes an article without photos, and after a refusal says why and offers to send it again', async () => {
  navigator.push(RouteTable.userPublishArticlePage)
  await render(<ArticlePublishScreen />)
  await title().fill('西湖')
  await button('完成').click()
  // Without photos, the first request is the article itself, and this answer serves only that one.
  // The retry gets the usual answer from `beforeEach`.
  vi.mocked(ApiClient.post).mockResolvedValueOnce(new ApiResponse(Answer.notAllowed, { errmsg: '话题过长' }))
  await button('立刻发布').click()
  await expect.element(page.getByText(/^发送失败，重新发送\?\s话题过长$/)).toBeVisible()
  await button('确定').click()
  await expect.element(page.getByText('发布成功')).toBeVisible()
  expect(JSON.parse(String(article?.body))).toEqual([{ subtitle: '' }, { content: '' }])
})

it('adds a block at the end while the user types, and keeps the cursor where it is', async () => {
  await render(<ArticlePublishScreen />)
  await title().fill('西湖')
  // Puts the cursor between the two characters. If adding a block moved the cursor or took the
  // focus, the next character would not land in the middle of the title.
  await userEvent.keyboard('{ArrowLeft}')
  await button('添加内文').click()
  await userEvent.keyboard('子')
  await expect.element(title()).toHaveValue('西子湖')
  // The first paragraph belongs to the blank draft, so the second is the added one, which must
  // have scrolled into view.
  await expect.element(page.getByPlaceholder('添加内文').nth(1)).toBeInViewport()
})
