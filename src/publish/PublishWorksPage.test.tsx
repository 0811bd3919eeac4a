/*
 * Drives the page for publishing a work in a real page stack, while the test controls the upload,
 * the phone's location and the answer with the new id. By holding back the location or the id, a
 * test can let it arrive after the user has chosen, typed or left. The draft in `DraftStore` is
 * checked as well: it holds the form while the page is open and is gone after leaving. Each test
 * begins with `write`, which fills in all that publishing needs.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { handOver } from '@/media/upload/handOver'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { DraftStore, workDraft } from '@/storage/DraftStore'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { chooseUpload } from './chooseUpload'
import { PublishWorksPage } from './PublishWorksPage'

vi.mock('@/media/upload/handOver')
vi.mock('@/platform/map/LocationChannel')
// With `spy`, the real code keeps running, so `ApiResponse` can be constructed, and only the calls
// that a test overrides are replaced.
vi.mock('@/net/ApiClient', { spy: true })

/** Lets the phone's location arrive. */
let locate = (_place: LocationResult) => {}

beforeEach(async () => {
  vi.mocked(handOver).mockReset()
  // Stays pending until a test calls `locate`.
  vi.mocked(getCurrentLocation).mockReturnValue(
    new Promise((resolve) => {
      locate = resolve
    }),
  )
  // Routes other than the publish page show nothing. A test plays a chooser page by popping with
  // the answer that it would give.
  const generate = ({ name, arguments: args }: { name: string; arguments: object }) => ({
    page: name === RouteTable.publishSamplePhotoPage ? <PublishWorksPage {...args} /> : null,
    transition: PageRouteType.fade,
    duration: 0,
  })
  navigator.start(generate, RouteTable.mainTabPage)
  await render(<PageStack />)
})

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const top = () => navigator.pages.at(-1)?.name

async function write(): Promise<AlbumAsset> {
  const photo = await photoLibrary.add(await makeTestPhoto('a'), 'phone')
  if (!photo) throw new Error('No photo')
  navigator.push(RouteTable.publishSamplePhotoPage, { assets: [photo], tag: '日系' })
  await page.getByPlaceholder('添加标题').fill('五月的风')
  await page.getByPlaceholder('添加内文').fill('西湖边')
  await button(/^绑定摄影服务/).click()
  // Answers for the page that chooses a series.
  navigator.pop({ title: '晨雾', spu_id: 's1' })
  return photo
}

it('keeps a location that arrives while the user chooses tags, and publishes nothing after the user has gone back', async () => {
  const photo = await write()
  await button(/添加标签/).click()
  // The tags page is on top now. The tags chosen there must be merged with this place, not with
  // the extras from before the tap.
  locate({ title: '断桥', position: { longitude: 120.1, latitude: 30.2 } } as LocationResult)
  await expect.element(page.getByText('断桥')).toBeInTheDocument()
  navigator.pop(['胶片'])
  await expect.element(page.getByText('胶片')).toBeVisible()

  let answer = (_reply: ApiResponse) => {}
  vi.mocked(ApiClient.get).mockImplementation(
    () =>
      new Promise((resolve) => {
        answer = resolve
      }),
  )
  await button('发布').click()
  // Typed between the tap and the server's answer: the entry must have this title, not the one at
  // the time of the tap.
  await page.getByPlaceholder('添加标题').fill('六月的风')
  answer(new ApiResponse('90', { data: 'w1' }))
  const entry = { title: '六月的风', tags: ['胶片'], place_name: '断桥', relate_id: 's1', works_id: 'w1' }
  await vi.waitFor(() => expect(handOver).toHaveBeenCalledOnce())
  const [request] = vi.mocked(handOver).mock.lastCall ?? []
  expect(request).toMatchObject({ sourceItems: [{ pickedAsset: photo }], finishParams: entry })

  // Clears the recorded calls but keeps the implementation, so the next request sets `answer`
  // again.
  vi.mocked(ApiClient.get).mockClear()
  await button('发布').click()
  navigator.pop()
  answer(new ApiResponse('90', { data: 'w2' }))
  // Once the draft is gone, the page has been left. The one call is that of the first publishing,
  // so the late id `w2` has sent nothing.
  await expect.poll(() => DraftStore.read(workDraft)).toBeUndefined()
  expect(handOver).toHaveBeenCalledOnce()
})

it('sends no place if the author has removed it, even if the location arrives later', async () => {
  await write()
  await button(/添加地点/).click()
  // A place with neither title nor position becomes two empty strings. An empty name means that no
  // place is wanted, while undefined would let the location fill it in.
  navigator.pop({})
  await expect.poll(() => DraftStore.read(workDraft)).toMatchObject({ extras: { place_name: '' } })
  locate({ title: '断桥', position: { longitude: 120.1, latitude: 30.2 } } as LocationResult)
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: 'w1' }))
  await button('发布').click()
  await vi.waitFor(() => expect(handOver).toHaveBeenCalledOnce())
  expect(vi.mocked(handOver).mock.lastCall?.[0].finishParams).toMatchObject({ place_name: '', place_lal: null })
})

it('restores an unfinished work after a reload, with its photos', async () => {
  await write()
  // Going back deletes the draft. Writing this copy back afterwards gives the state that a reload
  // in the middle of writing leaves.
  const begun = DraftStore.read(workDraft)
  navigator.pop()
  await expect.poll(() => DraftStore.read(workDraft)).toBeUndefined()
  DraftStore.write(workDraft, begun)

  chooseUpload()
  await button('本地上传').click()
  await expect.poll(top).toBe(RouteTable.publishSamplePhotoPage)
  await expect.element(page.getByPlaceholder('添加标题')).toHaveValue('五月的风')
  await expect.element(button(/^删除/)).toBeVisible()
})

it('asks before Back discards what the user has written', async () => {
  await write()
  const giveUp = button('放弃')
  // The browser's Back and the button in the bar must both ask. Cancelling keeps the page and its
  // draft.
  window.history.back()
  await expect.element(giveUp).toBeVisible()
  await button('取消').click()
  await expect.element(giveUp).not.toBeInTheDocument()
  expect(DraftStore.read(workDraft)).toMatchObject({ title: '五月的风' })
  await button('返回').click()
  await giveUp.click()
  await expect.poll(top).toBe(RouteTable.mainTabPage)
})
