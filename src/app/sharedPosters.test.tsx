import { of } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { BookingSource } from '@/agreed/BookingSource'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { CameristSummary } from '@/models/entries/CameristSummary'
import { CircleItem } from '@/models/entries/CircleItem'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { ImageItem } from '@/models/ImageItem'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { encodeRawImage } from '@/platform/media/imageCodec'
import { readQrCode } from '@/platform/media/readQrCode'
import { PosterRenderer } from '@/share/PosterRenderer'
import { SeriesShareContent } from '@/share/SeriesShareContent'
import { InvitationShareInfo, type Shareable } from '@/share/shareContent'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { DeepLinkHandler } from './DeepLinkHandler'
import { handleScannedUrl } from './handleScannedUrl'

/** A striped picture of this height, in place of a photo. */
async function photo(height: number) {
  const canvas = new OffscreenCanvas(300, height)
  const pen = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  for (let y = 0; y < height; y += 10) {
    pen.fillStyle = `hsl(${y} 60% 50%)`
    pen.fillRect(0, y, 300, 10)
  }
  return canvas.convertToBlob()
}

beforeEach(async () => {
  startTestPage()
  AppGlobals.currentUser = UserProfile.of({ username: '100000301', nickname: '小鱼' })
  const files = new Map<string, Blob>()
  for (const height of [400, 3000]) files.set(String(height), await photo(height))
  vi.spyOn(ImageCacheManager.instance, 'fileStream').mockImplementation((address) => {
    const file = files.get(/(\d+)\.jpg/.exec(address)?.[1] ?? '')
    return file ? of({ file, validTill: new Date() }) : of()
  })
  vi.spyOn(ApiClient, 'get').mockImplementation(async (_, params) => {
    const { nid, nid_type } = params as { nid: string; nid_type: string }
    const ids = { works_id: nid, story_id: nid, article_id: nid, circle_id: nid }
    return new ApiResponse('90', { data: { type: nid_type, tags: [], ...ids } })
  })
})

const sizeOf = async (file: Blob) => {
  const { width, height } = await createImageBitmap(file)
  return { width, height }
}

const author = { username: '100000201', nickname: '林见鹿', title: '五月的风'.repeat(20) }
const imgs = [ImageItem.of({ img_url: 'files/400.jpg' })]
const work = (values: Partial<WorksItem>) => WorksItem.of({ ...author, type: '1', imgs, ...values })
const series = (shareKind?: 'directSale') =>
  Object.assign(new SeriesShareContent(), { username: '100000201', spuId: 's1', shareKind })

const { homeWorkStoryCommentDetailPage, articleDetailPage, exploreCircleDetail } = RouteTable
const { userHomePage, seriesDetailPage, homeInvitationActivityPage } = RouteTable
const toSeller = { model: { username: '100000201' } }

it.each<[name: string, record: Shareable, page: string, args: object]>([
  ['a work', work({ id: 'w1', works_type: '0' }), homeWorkStoryCommentDetailPage, { model: { id: 'w1' } }],
  [
    'a guest piece with a discount',
    work({ id: 'w1', works_type: '1', shareKind: 'recommended' }),
    homeWorkStoryCommentDetailPage,
    { model: { id: 'w1', shareUser: '100000301', shareKind: 'recommended' } },
  ],
  [
    'a story',
    StoryItem.of({ ...author, type: '4', id: 't1' }),
    homeWorkStoryCommentDetailPage,
    { model: { id: 't1' } },
  ],
  ['an article', ArticleItem.of({ ...author, type: '3', id: 'a1' }), articleDetailPage, { model: { id: 'a1' } }],
  ['a series of a feed', SeriesDetail.of({ ...author, type: '5', id: 's1' }), seriesDetailPage, { spu_id: 's1' }],
  ['a series', series(), seriesDetailPage, { spu_id: 's1' }],
  ['a direct sale', series('directSale'), seriesDetailPage, { spu_id: 's1', activityType: BookingSource.directSale }],
  ['a circle', CircleItem.of({ circle_id: 'c&1', imgs }), exploreCircleDetail, { model: { circle_id: 'c&1' } }],
  ['a user', UserProfile.of(author), userHomePage, toSeller],
  ['a direct seller', UserProfile.of({ ...author, shareKind: 'directSale' }), userHomePage, toSeller],
  ['a photographer', CameristSummary.of({ ...author, fans_cnt: 'many', imgs }), userHomePage, toSeller],
  ['an invitation', InvitationShareInfo.of({ ...author, num: '1', code: 'K7' }), homeInvitationActivityPage, {}],
])('opens the subject of a poster by its QR code: %s', async (_, record, name, args) => {
  const poster = await PosterRenderer.render(record)
  const link = await readQrCode(poster)
  expect(await readQrCode(await encodeRawImage({ image: poster, quality: 50 }))).toBe(link)

  const { type, data } = (await handleScannedUrl(link ?? '')) ?? {}
  expect(type).toBe('share')
  DeepLinkHandler.handleLink(new URL(data ?? '').searchParams)
  await expect.poll(() => navigator.pages).toHaveLength(2)
  expect(navigator.top?.settings).toMatchObject({ name, arguments: args })
})

it.each([
  ['whole', 'files/400.jpg', 500 + 223],
  ['not taller than three times its width', 'files/3000.jpg', 1125 + 223],
  ['not at all when it fails to load', 'files/gone.jpg', 223],
])('shows a picture %s', async (_, img_url, height) => {
  const poster = await PosterRenderer.render(work({ imgs: [ImageItem.of({ img_url })] }))
  expect(await sizeOf(poster)).toEqual({ width: 750, height: 2 * height })
})
