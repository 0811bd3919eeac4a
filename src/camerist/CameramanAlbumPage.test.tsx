/*
 * Checks the album page against a mocked server with 72 entries: the search over the whole list,
 * opening an album, and publishing one or telling why it may not be published. The tests type into
 * the search field, tap a tile by its label and then look at the last page on the navigator's
 * stack.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { CameramanAlbumPage } from './CameramanAlbumPage'

vi.mock('@/net/ApiClient', { spy: true })

const album = (index: number, particulars: object = {}) => ({
  ...{ order_id: `order ${index}`, spu_id: 's1007' },
  ...{ begin_datetime: '2026-07-04 09:30:00', nickname: `客人${index}`, package_title: '双人半日' },
  ...{ title: '西湖', allow_camerist_share: '0', refines: [{ img_url: '' }] },
  ...particulars,
})
/**
 * The oldest album comes last but one, far beyond the first page. The final entry has a number as
 * its id and no other fields, and must not disturb the list.
 */
const albums = [
  ...Array.from({ length: 70 }, (_, index) => album(index)),
  album(70, { begin_datetime: '2021-03-08 16:00:00', nickname: '远山', allow_camerist_share: '1' }),
  { order_id: 7 },
]
/** A server that marks the end of the list only by an empty page. */
const answerInPages: typeof ApiClient.get = async (_, query) => {
  // Gives up to 20 entries a page: 20, 20, 20, 12, then none, which makes the five requests
  // checked below.
  const { range_begin = 0 } = query as { range_begin?: number }
  return new ApiResponse('90', { data: albums.slice(range_begin, range_begin + 20) })
}
const tile = (name: string) => page.getByRole('button', { name })
const search = () => page.getByRole('searchbox')
const opened = () => navigator.pages.at(-1)

beforeEach(() => {
  vi.mocked(ApiClient.get).mockReset().mockImplementation(answerInPages)
  vi.mocked(ApiClient.currentUsername).mockReturnValue('100000201')
  startTestPage()
})

it('finds the oldest album by day, customer or package, also on pages that had not been loaded, and opens it', async () => {
  // The frame bounds the height of the list, so it scrolls and does not load everything at the
  // start.
  await render(
    <div style={{ position: 'absolute', inset: 0 }}>
      <CameramanAlbumPage />
    </div>,
  )
  await expect.element(tile('客人0')).toBeVisible()
  expect(ApiClient.get).toHaveBeenCalledExactlyOnceWith('/orders/total_album/', { range_begin: 0, range_end: 0 })
  // Part of the day, extra spaces, name and package run together, and punctuation all have to
  // match; the other dated albums are of 07-04, so '03-0' rules them out.
  for (const words of ['远山', '03-0', '03-08 远山 ', '远山双人', '远山。']) {
    await search().fill(words)
    await expect.element(tile('远山')).toBeVisible()
    await expect.element(tile('客人')).not.toBeInTheDocument()
  }
  await search().fill('')
  await expect.element(tile('客人0')).toBeVisible()
  // After scrolling, a new search begins at its first result.
  tile('客人0').element().closest('[class*=scroller]')?.scrollTo(0, 5000)
  await expect.element(tile('客人0')).not.toBeInTheDocument()
  await search().fill('客人')
  await expect.element(tile('客人0')).toBeVisible()
  await search().fill('没有的人')
  await expect.element(page.getByText('暂无数据')).toBeVisible()
  await search().fill('远山')
  // The first search has loaded the whole list, and the later ones ask the server nothing.
  expect(ApiClient.get).toHaveBeenCalledTimes(5)
  await tile('远山').click()
  // The album data has no `camerist_id`; the expected value is the mocked username of the
  // photographer.
  expect(opened()).toMatchObject({
    name: RouteTable.gatherPicchatPageturesPage,
    arguments: { order: { order_id: 'order 70', camerist_id: '100000201' }, isAlbum: true },
  })
})

it.each([
  ['11', '客户尚未确认收片'],
  ['32', '消费者禁止分享'],
])('tells why an album of an order in status %s may not be published', async (status, text) => {
  // `allow_camerist_share: '1'` goes with a ban here, as in the last test. In status 11 the
  // message about the receipt takes precedence.
  const data = [album(1, { status, allow_camerist_share: '1' })]
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data }))
  await render(<CameramanAlbumPage type={1} />)
  await tile('客人1').click()
  await expect.element(page.getByText(text)).toBeVisible()
})

it('opens the publisher with an album and the tag, unless the customer forbids that', async () => {
  await render(<CameramanAlbumPage type={1} tag="西湖" />)
  await search().fill('远山')
  await tile('远山').click()
  await expect.element(page.getByText('消费者禁止分享')).toBeVisible()
  expect(opened()?.name).toBe(RouteTable.mainTabPage)
  await search().fill('客人6')
  await tile('客人65').click()
  expect(opened()).toMatchObject({
    name: RouteTable.evaluationPage,
    arguments: { orderId: 'order 65', pageType: 'guestPiece', relate_id: 's1007', tag: '西湖' },
  })
})
