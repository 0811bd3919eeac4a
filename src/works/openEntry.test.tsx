import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { openEntry } from './openEntry'

const { homeWorkStoryCommentDetailPage, articleDetailPage, exploreCircleDetail, seriesDetailPage } = RouteTable

const answer = (data?: object) => vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data }))
const open = () => navigator.pages.slice(1).map(({ name }) => name)

beforeEach(() => startTestPage())
afterEach(() => vi.restoreAllMocks())

it.each([
  ['a work', '1', { type: '1', tags: [] }, [homeWorkStoryCommentDetailPage]],
  ['an article', '3', { type: '3' }, [articleDetailPage]],
  ['a story', '4', { type: '4' }, [homeWorkStoryCommentDetailPage]],
  ['a story whose reference says work', '1', { type: '4' }, [homeWorkStoryCommentDetailPage]],
  ['an article without a kind', '3', {}, [articleDetailPage]],
  ['a circle', '6', { type: '6', circle_name: '日系' }, [exploreCircleDetail]],
  ['nothing for a short post', '2', { type: '2' }, []],
])('opens %s', async (_, nid_type, data, pages) => {
  answer(data)
  await openEntry({ nid: 'x1', nid_type })
  expect(open()).toEqual(pages)
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

it.each([
  ['is gone', undefined],
  ['cannot be read', { type: '1', tags: 'many' }],
])('says that an entry %s', async (_, data) => {
  answer(data)
  await openEntry({ nid: 'x1', nid_type: '1' })
  await expect.element(page.getByRole('alert')).toHaveTextContent('查看详情失败')
  expect(open()).toEqual([])
})

it('opens a series without a request, and one page for two quick taps', async () => {
  const get = answer({ type: '3' })
  openEntry({ nid: 's1', nid_type: '5' })
  expect(open()).toEqual([seriesDetailPage])
  expect(get).not.toHaveBeenCalled()
  await Promise.all([openEntry({ nid: 'a1', nid_type: '3' }), openEntry({ nid: 'a1', nid_type: '3' })])
  expect(open()).toEqual([seriesDetailPage, articleDetailPage])
})

/** The next request is answered when the test calls the returned function. */
function slowAnswer() {
  let send = () => {}
  const reply = new Promise<ApiResponse>((resolve) => {
    send = () => resolve(new ApiResponse('90', { data: { type: '3' } }))
  })
  vi.spyOn(ApiClient, 'get').mockReturnValueOnce(reply)
  return () => send()
}

it.each<[string, () => void, string[]]>([
  ['another page', () => navigator.push(seriesDetailPage, { goodDetailType: 'Order' }), [seriesDetailPage]],
  [
    'another page and back',
    () => {
      navigator.push(seriesDetailPage, { goodDetailType: 'Order' })
      navigator.pop()
    },
    [],
  ],
  [
    'another tab',
    () => {
      navigator.mainTab = 2
    },
    [],
  ],
])('opens nothing after the user has gone to %s', async (_, goOn, pages) => {
  const sign = page.getByRole('status')
  const send = slowAnswer()
  const opening = openEntry({ nid: 'a1', nid_type: '3' })
  await expect.element(sign).toBeVisible()
  goOn()
  await expect.element(sign).not.toBeInTheDocument()
  send()
  await opening
  expect(open()).toEqual(pages)
})

it('opens only the entry that was tapped last, also if the other answer comes later', async () => {
  const [first, second] = [slowAnswer(), slowAnswer()]
  const openings = [openEntry({ nid: 'a1', nid_type: '3' }), openEntry({ nid: 'a2', nid_type: '3' })]
  second()
  first()
  await Promise.all(openings)
  expect(open()).toEqual([articleDetailPage])
})
