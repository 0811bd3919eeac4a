/*
 * Checks the evaluation screen in a browser while the order's album arrives late, fails or differs
 * from the photos that the screen was given. Each test replaces the album request, either with a
 * promise that it resolves at a chosen moment or with prepared answers. Posts are answered by a
 * mock where a test publishes, so the request itself can be compared.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { startTestPage } from '@/core/startTestPage'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { OrderApi } from '@/orders/OrderApi'
import { DraftStore } from '@/storage/DraftStore'
import { EvaluationPublishScreen } from './EvaluationPublishScreen'

// With `spy` the module keeps its real code, so `ApiResponse` still works as usual while the tests
// replace the answer of `post`.
vi.mock('@/net/ApiClient', { spy: true })

/**
 * The name ends up in the button's label and the address in the request: `b` is marked through "选择
 * b" and sent as "b.jpg".
 */
const album = (names: string[]) => names.map((name) => UploadedImage.of({ img_url: `${name}.jpg`, name }))

it('keeps marked photos if the album loads late or fails, and the whole form if the server refuses', async () => {
  startTestPage()
  const post = vi
    .mocked(ApiClient.post)
    .mockResolvedValue(new ApiResponse(Answer.notAllowed, { errmsg: '您已评价过该订单' }))
  // The first album has another order and one more photo than the screen was given; `undefined`
  // stands for a failed load.
  for (const late of [album(['c', 'b', 'a']), undefined]) {
    let arrive: (photos: UploadedImage[] | undefined) => void = () => {}
    vi.spyOn(OrderApi, 'fetchRefinedPhotos').mockReturnValue(
      new Promise((resolve) => {
        arrive = resolve
      }),
    )
    // The order's id is part of the draft's key. A different one in each pass keeps the second
    // from starting with the text of the first.
    const about = { orderId: `order of ${late?.length}`, imageList: album(['a', 'b']) }
    const screen = await render(<EvaluationPublishScreen customer pageType="story" {...about} />)
    await page.getByPlaceholder('填写标题会有更多赞哦～').fill('湖边')
    await page.getByPlaceholder('写一下拍摄的故事及心情吧～').fill('风很大')
    await page.getByRole('button', { name: '选择 b' }).click()
    arrive(late)
    // Only the loaded album contains `c`, so its button proves that the photos were replaced
    // before the mark on `b` is checked.
    if (late) await expect.element(page.getByRole('button', { name: '选择 c' })).toBeVisible()
    await expect.element(page.getByRole('button', { name: '选择 b' })).toHaveAttribute('aria-pressed', 'true')
    await page.getByRole('button', { name: '发布' }).click()
    await expect.element(page.getByRole('alert')).toHaveTextContent('您已评价过该订单')
    expect(post).toHaveBeenLastCalledWith('/comments/order_story/', expect.objectContaining({ imgs: ['b.jpg'] }))
    await expect.element(page.getByPlaceholder('填写标题会有更多赞哦～')).toHaveValue('湖边')
    await screen.unmount()
  }
})

it('does not move the stars when the album replaces the photos known from the order', async () => {
  startTestPage()
  let arrive: (photos: UploadedImage[]) => void = () => {}
  vi.spyOn(OrderApi, 'fetchRefinedPhotos').mockReturnValue(
    new Promise((resolve) => {
      arrive = resolve
    }),
  )
  await render(<EvaluationPublishScreen customer orderId="stars" imageList={album(['a', 'b', 'c', 'd'])} />)
  const photo = (name: string) => page.getByRole('button', { name: `选择 ${name}` })
  const heightOfStars = () => page.getByText('综合服务（5）').element().getBoundingClientRect().top
  await expect.element(photo('d')).toBeVisible()
  const before = heightOfStars()
  // Four photos replace four, so the height has to stay the same. Waiting for `e` ensures that the
  // second measurement sees the new album.
  arrive(album(['a', 'b', 'c', 'e']))
  await expect.element(photo('e')).toBeVisible()
  expect(heightOfStars()).toBe(before)
})

it('says if the album fails to load, loads it again, and sends the marked photos in its order', async () => {
  startTestPage()
  const post = vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90'))
  vi.spyOn(OrderApi, 'fetchRefinedPhotos')
    .mockResolvedValueOnce(undefined)
    .mockResolvedValue(album(['a', 'b', 'c']))
  // A draft that was begun elsewhere, and is reopened from a circle.
  DraftStore.write('guestPiece 7', { extras: { tags: ['胶片'] } })
  // The key "guestPiece 7" above is made of this kind and order. The tag of the circle is added
  // behind the stored one, which gives 胶片, then 日系.
  const about = { orderId: '7', imageList: album(['a']), tag: '日系' }
  await render(<EvaluationPublishScreen customer={false} pageType="guestPiece" {...about} />)
  await page.getByRole('button', { name: /^加载失败/ }).click()
  // Marked as c, a but expected as a, c: the album decides the order, not the clicks.
  for (const name of ['c', 'a']) await page.getByRole('button', { name: `选择 ${name}` }).click()
  await page.getByPlaceholder('填写标题会有更多赞哦～').fill('湖边')
  await page.getByPlaceholder('写一下拍摄的故事及心情吧～').fill('风很大')
  await page.getByRole('button', { name: '发布' }).click()
  await vi.waitFor(() =>
    expect(post).toHaveBeenLastCalledWith(
      '/works/up_guest_works/',
      expect.objectContaining({ imgs: ['a.jpg', 'c.jpg'], tags: ['胶片', '日系'] }),
    ),
  )
})
