/*
 * Drives the customer's photo choice in a real page stack, with ApiClient answering from two
 * variables: the photos that exist and the choice that the server holds. Tests change these
 * variables and fire events, as if the photographer or another phone had acted, then look at the
 * counts and the pressed state of the buttons. Several of them leave the page and open it again to
 * see what the draft has kept. Every test starts from three photos, no choice on the server and
 * forgotten drafts.
 */
import { NEVER } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { eventBus, OrderCardEvent, OrderPhotosChangedEvent } from '@/core/eventBus'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { OrderDetail } from '@/models/OrderDetail'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { DraftStore } from '@/storage/DraftStore'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { CustomerSelectPhotoPage } from './CustomerSelectPhotoPage'

vi.mock('@/net/ApiClient', { spy: true })

const { mainTabPage, customerSelectPicPage } = RouteTable
/**
 * One refined photo is included and each further one costs 30, which gives the fees expected
 * below.
 */
const order = {
  order_id: '1',
  status: '8',
  camerist_id: 'deer',
  refinement_numbers: '1',
  extra_refinement_per_price: '30',
}
const photosPath = '/orders/customer_choose_refine/'

/**
 * The names of the photos on the server. The faked get reads them at each call, so a new value
 * shows after the next load.
 */
let photos: string[]
/**
 * The choice as the server holds it, which is separate from the marks that the page keeps in a
 * draft.
 */
let sent: { img_url: string; requirement: string }[]

const signIn = (username: string) => {
  AppGlobals.currentUser = UserProfile.of({ username })
}
/**
 * Exact names matter: 'b' opens the photo while '选择 b' marks it, and a loose match would find
 * both.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const counts = () => page.getByRole('status').first()
const open = () => navigator.push(customerSelectPicPage, { order: OrderDetail.of(order) })
/**
 * The body of the latest post, or undefined as long as nothing was sent.
 */
const chosen = () => vi.mocked(ApiClient.post).mock.lastCall?.[1]

beforeEach(async () => {
  // Drafts outlive a page, so marks of one test would otherwise turn up in the next.
  for (const account of ['fish', 'other']) DraftStore.forget(account)
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValue(NEVER)
  photos = ['a', 'b', 'c']
  sent = []
  signIn('fish')
  vi.mocked(ApiClient.get).mockImplementation(async (path) => {
    const recordOf = (name: string) => ({ img_url: `photos/${name}`, name })
    // The first photo is in the recommended group and the rest in the other, so both groups are
    // filled.
    const lists = { recommend_refine_infos: photos.slice(0, 1), other_negative_infos: photos.slice(1) }
    const data =
      path === photosPath
        ? Object.fromEntries(Object.entries(lists).map(([key, names]) => [key, names.map(recordOf)]))
        : path === '/orders/get_to_be_refines/'
          ? sent
          : order
    return new ApiResponse('90', { data })
  })
  // Drops the posts of earlier tests, which chosen() would otherwise still report.
  vi.mocked(ApiClient.post).mockReset()
  // A transition without duration lets pages change at once.
  const look = { transition: PageRouteType.fade, duration: 0 }
  navigator.start(
    ({ name }) => ({
      ...look,
      page: name === customerSelectPicPage ? <CustomerSelectPhotoPage order={OrderDetail.of(order)} /> : null,
    }),
    mainTabPage,
  )
  await render(<PageStack />)
})

it('keeps marks and notes for their user until they are sent, while photos are added and deleted', async () => {
  open()
  await button('选择 b').click()
  await button('选择 c').click()
  // Two chosen less one included leaves 1 extra photo, at 30 each: 30.0.
  await expect.element(counts()).toHaveTextContent('加片1张 费用30.0元')

  // In the preview, while the photos below it load again.
  await button('a').click()
  await page.getByRole('button', { name: '填写精修意见' }).click()
  await userEvent.keyboard('天空蓝一些')
  // Deletes b, which is marked, and adds d. Of the marks on b and c only the one on c still has a
  // photo, so the count falls from 2 to 1.
  photos = ['a', 'c', 'd']
  eventBus.fire(new OrderPhotosChangedEvent())
  await expect.element(counts()).toHaveTextContent('已选1')
  await expect.element(page.getByText('您选中的1张照片已被摄影师删除')).toBeVisible()
  await button('保存').click()
  // This is the button of the preview, which shows a. Together with c that makes two marks for the
  // next visit.
  await button('选择').click()
  // Closes the preview and the page below it in one go.
  navigator.popUntil(({ name }) => name === mainTabPage)

  // The same order under another account must not show the first account's marks.
  signIn('other')
  open()
  await expect.element(counts()).toHaveTextContent('已选0')
  navigator.pop()

  signIn('fish')
  open()
  await expect.element(counts()).toHaveTextContent('已选2')
  // The photographer has deleted a chosen photo just before it is sent.
  photos = ['a', 'd']
  // The server refuses the choice as outdated. The page then has to load the photos again, drop c
  // and keep a, so that a second tap can succeed.
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse(Answer.outdated, {}, '照片已被删除'))
  await button('选好了').click()
  await expect.element(counts()).toHaveTextContent('已选1')
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90'))
  await button('选好了').click()
  const choose_refine_list = [{ url: 'photos/a', requirement: '天空蓝一些' }]
  // The note written in the preview goes along with its photo. shown_choice is empty because the
  // server held no choice when the page loaded.
  await expect.poll(chosen).toEqual({ order_id: '1', choose_refine_list, shown_choice: [] })
  await expect.poll(() => navigator.pages.at(-1)?.name).toBe(mainTabPage)

  // From now on the choice on the server counts.
  sent = [{ img_url: 'photos/d', requirement: '裁成竖图' }]
  open()
  await expect.element(button('选择 d')).toHaveAttribute('aria-pressed', 'true')
  // a was marked in the draft, which has ended with the successful send.
  await expect.element(button('选择 a')).toHaveAttribute('aria-pressed', 'false')
})

it('keeps marks while the server answers with a code and no photos', async () => {
  open()
  await button('选择 b').click()
  // The usual answers are kept, both to serve the other paths and to be put back later.
  const answer = vi.mocked(ApiClient.get).getMockImplementation() as typeof ApiClient.get
  vi.mocked(ApiClient.get).mockImplementation(async (path, params) =>
    path === photosPath ? new ApiResponse(Answer.serverFault) : answer(path, params),
  )
  eventBus.fire(new OrderPhotosChangedEvent())
  // Nothing can be counted without photos, but this must not be taken for a deletion of b.
  await expect.element(counts()).toHaveTextContent('已选0')
  vi.mocked(ApiClient.get).mockImplementation(answer)
  eventBus.fire(new OrderPhotosChangedEvent())
  // The mark on b comes back with its photo, without another tap.
  await expect.element(counts()).toHaveTextContent('已选1')
})

it('keeps the mark of a new photo when an earlier answer, without that photo, comes late', async () => {
  open()
  await expect.element(button('选择 c')).toBeVisible()
  const answer = vi.mocked(ApiClient.get).getMockImplementation() as typeof ApiClient.get
  const late: (() => void)[] = []
  // The reply is put together before the wait, so it keeps the list of that moment, a to c,
  // however late it is released.
  vi.mocked(ApiClient.get).mockImplementation(async (path, params) => {
    const reply = await answer(path, params)
    if (path === photosPath) await new Promise<void>((resolve) => late.push(resolve))
    return reply
  })
  eventBus.fire(new OrderPhotosChangedEvent())
  // The request must be held before the usual answers return, or it would not be the late one.
  await expect.poll(() => late.length).toBe(1)
  vi.mocked(ApiClient.get).mockImplementation(answer)
  photos = ['a', 'b', 'c', 'd']
  eventBus.fire(new OrderPhotosChangedEvent())
  await button('选择 d').click()
  // Lets the old answer through after d has been marked. Taken at its word, it would mean that d
  // was deleted.
  late[0]?.()
  // Seeing e proves that a later load has finished, so the count below is not read too early.
  photos = ['a', 'b', 'c', 'd', 'e']
  eventBus.fire(new OrderPhotosChangedEvent())
  await expect.element(button('选择 e')).toBeVisible()
  await expect.element(counts()).toHaveTextContent('已选1')
})

it('replaces an unfinished choice by a newer one from another phone', async () => {
  open()
  await button('选择 b').click()
  await expect.element(counts()).toHaveTextContent('原片3张精修1张已选1')
  // The server now holds a choice that this page has neither sent nor seen.
  sent = [{ img_url: 'photos/c', requirement: '亮一点' }]
  // An event about this order makes the page look at the server again.
  eventBus.fire(new OrderCardEvent('1', '8'))
  await expect.element(page.getByText('您在其他手机上重新选过照片，现在以那次为准')).toBeVisible()
  await expect.element(button('选择 c')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(button('选择 b')).toHaveAttribute('aria-pressed', 'false')

  // A choice of this phone whose answer was lost does not count as one from another phone.
  await button('选择 a').click()
  // The server stores the choice but answers with a failure code, as when the reply is lost on the
  // way.
  vi.mocked(ApiClient.post).mockImplementation(async (_, body) => {
    const { choose_refine_list } = body as { choose_refine_list: { url: string; requirement: string }[] }
    sent = choose_refine_list.map(({ url, requirement }) => ({ img_url: url, requirement }))
    return new ApiResponse('0')
  })
  await button('选好了').click()
  // Two photos were sent: c, taken over from the other phone, and a, marked just now.
  await expect.poll(() => sent.length).toBe(2)
  await button('选择 b').click()
  // a, b and c are all marked. If the page took its own lost choice for a foreign one, the new
  // mark on b would give way to it.
  await expect.element(counts()).toHaveTextContent('已选3')
})

it('sends no note on a photo that is not chosen, and keeps it for another choice', async () => {
  open()
  await button('选择 a').click()
  // Opens the preview of b without marking it, so the note belongs to a photo outside the choice.
  await button('b').click()
  await page.getByRole('button', { name: '填写精修意见' }).click()
  await userEvent.keyboard('脸小一点')
  await button('保存').click()
  navigator.pop()
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90'))
  await button('选好了').click()
  // toMatchObject also compares the length of arrays, so an entry for b would fail.
  await expect.poll(chosen).toMatchObject({ choose_refine_list: [{ url: 'photos/a' }] })
  await expect.poll(() => navigator.pages.at(-1)?.name).toBe(mainTabPage)
  // The server's choice replaces the marks at the next visit, yet it knows nothing of the note on
  // b, which must come from this phone.
  sent = [{ img_url: 'photos/a', requirement: '' }]
  open()
  await expect.element(counts()).toHaveTextContent('已选1')
  await button('b').click()
  await expect.element(page.getByText('脸小一点')).toBeVisible()
})

it('keeps photos large while they load again, and begins the next visit with small ones', async () => {
  open()
  const large = button('大图欣赏').last()
  await large.click()
  photos = ['a', 'b', 'c', 'd']
  eventBus.fire(new OrderPhotosChangedEvent())
  await expect.element(counts()).toHaveTextContent('原片4张')
  // The view mode belongs to the visit: a reload keeps it, while opening the page again starts
  // with small photos.
  await expect.element(large).toHaveAttribute('aria-pressed', 'true')
  navigator.pop()
  open()
  await expect.element(large).toHaveAttribute('aria-pressed', 'false')
})

it('offers to send a choice only once there are photos', async () => {
  const answer = vi.mocked(ApiClient.get).getMockImplementation() as typeof ApiClient.get
  const late: (() => void)[] = []
  vi.mocked(ApiClient.get).mockImplementation(async (path, params) => {
    // The wait comes before the answer, so the page stands without photos until the test releases
    // it.
    if (path === photosPath) await new Promise<void>((resolve) => late.push(resolve))
    return answer(path, params)
  })
  open()
  await expect.element(page.getByText('在线选片')).toBeVisible()
  // The title is already visible, so the button is missing for want of photos and not because the
  // page has yet to appear.
  expect(button('选好了').elements()).toEqual([])
  late[0]?.()
  await expect.element(button('选好了')).toBeVisible()
})
