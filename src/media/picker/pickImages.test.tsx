/*
 * Operates the whole picker in a browser page, against the real photo library except where a test
 * replaces it. A test usually keeps the promise of `pickImages` while it clicks buttons found by
 * their accessible names, then awaits it once the picker is closed. Each test starts with just the
 * photos a to d in the album.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { pickImages } from './pickImages'

let shots: Record<string, AlbumAsset>

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * The round mark on a photo's tile; its text is the photo's number in the selection.
 */
const mark = (photo: string) => button(`选择 ${photo}.jpg`)
/**
 * Anchored at both ends, so that '1' does not match 12, and '' means not selected.
 */
const seeMark = (photo: string, number: string) =>
  expect.element(mark(photo)).toHaveTextContent(new RegExp(`^${number}$`))
const titles = (assets: AlbumAsset[] | undefined) => assets?.map(({ title }) => title)

beforeEach(async () => {
  // Removes what the preceding test left in the library, since photos outlive the page stack.
  for (const asset of await photoLibrary.assets('Recent')) await photoLibrary.remove(asset)
  shots = {}
  for (const name of ['a', 'b', 'c', 'd']) {
    // Added one after another, so that the album's order is known: d is the newest.
    shots[name] = await photoLibrary.add(await makeTestPhoto(`${name}.jpg`), 'phone')
  }
  startTestPage()
  await render(<PageStack />)
})

afterEach(() => {
  // No page meets the condition, so all are closed, also a picker whose promise a test did not
  // await.
  navigator.popUntil(() => false)
  vi.restoreAllMocks()
})

it('returns at most as many photos as allowed, in the order of selection', async () => {
  // With room for two, c is 1 and a becomes 2, so b is refused. Unchecking c moves a up to 1 and
  // makes room for d: the result is a, d.
  const picking = pickImages(2, { picked: [shots.c as AlbumAsset] })
  await seeMark('c', '1')
  await mark('a').click()
  await mark('b').click()
  await expect.element(page.getByText('您最多只能选择2张照片')).toBeVisible()
  await button('我知道了').click()
  await mark('c').click()
  await seeMark('a', '1')
  await mark('d').click()
  await button('确定(2)').click()
  expect(titles(await picking)).toEqual(['a.jpg', 'd.jpg'])
  expect(navigator.canPop).toBe(false)
})

it('selects the photo that the camera has just taken', async () => {
  const picking = pickImages(9)
  await button('拍照').click()
  // The start page, the picker and the camera.
  await expect.poll(() => navigator.pages.length).toBe(3)
  const shot = await photoLibrary.add(await makeTestPhoto('shot.jpg', { width: 80 }), 'Camera')
  // A picture that is added later must not be selected in its place.
  await photoLibrary.add(await makeTestPhoto('later.jpg', { width: 90 }), 'Quovix')
  // Closes the camera with the shot as its result, which is what `takeShot` resolves to.
  navigator.pop(shot)
  await seeMark('shot', '1')
  await button('确定(1)').click()
  expect(titles(await picking)).toEqual(['shot.jpg'])
})

it('deselects photos that were unchecked in the preview, and can also be confirmed there', async () => {
  const picking = pickImages(9, { picked: ['a', 'b', 'c'].map((name) => shots[name] as AlbumAsset) })
  await button('预览(3)').click()
  await page.getByRole('checkbox').click()
  // The button counts the selection as it is now, so 3 turns to 2 as soon as the shown photo is
  // unchecked.
  await expect.element(button('确定(2)')).toBeVisible()
  await button('返回').click()
  await seeMark('b', '1')

  await button('预览 d.jpg').click()
  // The closed preview may still be in the page, below this one.
  await expect.element(page.getByRole('checkbox').last()).not.toBeChecked()
  await page.getByRole('checkbox').last().click()
  // The picker below has a confirm button too; the last one belongs to the preview. One tap there
  // must close both pages.
  await button('确定(3)').last().click()
  expect(titles(await picking)).toEqual(['b.jpg', 'c.jpg', 'd.jpg'])
  expect(navigator.canPop).toBe(false)
})

it('imports files of the phone, selects them in order, and names the unsuitable ones', async () => {
  const picking = pickImages(2)
  await expect.element(mark('a')).toBeVisible()
  const files = await Promise.all(
    ['x', 'y', 'z'].map((name, index) => makeTestPhoto(`${name}.jpg`, { width: 70 + index })),
  )
  const chooser = document.querySelector('input[type=file]') as HTMLInputElement
  // The empty file stands between x and y to show that a refused one takes no number. With a limit
  // of 2, z is still imported but stays unselected.
  await userEvent.upload(chooser, [files[0] as File, new File([], 'empty.jpg'), ...files.slice(1)])
  await expect.element(page.getByText('empty.jpg 是空文件')).toBeVisible()
  await button('我知道了').click()
  await seeMark('x', '1')
  await seeMark('y', '2')
  await seeMark('z', '')
  await button('取消').click()
  // Cancelling gives undefined, not an empty list, although two photos were selected.
  expect(await picking).toBeUndefined()
})

it('offers photos that were imported or selected for an identity card in no other picker', async () => {
  const bring = async (name: string, width: number) => {
    const chooser = document.querySelector('input[type=file]') as HTMLInputElement
    await userEvent.upload(chooser, await makeTestPhoto(`${name}.jpg`, { width }))
    await seeMark(name, '1')
  }
  const front = pickImages(1, { withholds: 'chosen' })
  await expect.element(mark('a')).toBeVisible()
  await bring('front', 70)
  await button('取消').click()
  // Waits until the first picker has closed before the next one opens.
  await front
  const back = pickImages(1, { withholds: 'chosen' })
  await mark('a').click()
  await button('确定(1)').click()
  await back
  // The imported photo is absent although its picker was cancelled, while a, an older photo, is
  // withheld by `pickImages` after the confirmation.
  expect(titles(await photoLibrary.assets('Recent'))).toEqual(['d.jpg', 'c.jpg', 'b.jpg'])
})

it('draws only the visible ones of many photos, and makes each thumbnail once', async () => {
  const all = Array.from({ length: 5000 }, (_, place) => ({
    ...(shots.a as AlbumAsset),
    id: `n${place}`,
    title: `${place}`,
  }))
  vi.spyOn(photoLibrary, 'albums').mockResolvedValue([{ name: 'Recent', count: all.length }])
  // Pages like the library: after n99 with a limit of 100 it returns n100 to n199.
  vi.spyOn(photoLibrary, 'assets').mockImplementation(async (_, { after, limit } = {}) => {
    const start = after ? all.findIndex(({ id }) => id === after.id) + 1 : 0
    return all.slice(start, start + (limit ?? 0))
  })
  // Must come before the spy below, which then hands out this real thumbnail for each photo.
  const thumbnail = await photoLibrary.thumbnail(shots.a as AlbumAsset)
  const make = vi.spyOn(photoLibrary, 'thumbnail').mockResolvedValue(thumbnail)
  const tiles = () => document.querySelectorAll('[aria-pressed]').length

  pickImages(9)
  // Waits for the end of the page's animation: the grid draws what is on the screen.
  await button('选择 0').click({ trial: true })
  const grid = button('选择 0').element().closest('main')?.querySelector('div') as HTMLElement
  // Jumps to the end and back, so the first tiles are drawn a second time.
  for (const [top, shown] of [
    [grid.scrollHeight, '选择 4999'],
    [0, '选择 0'],
  ] as const) {
    grid.scrollTop = top
    await expect.element(button(shown)).toBeVisible()
    expect(tiles()).toBeLessThanOrEqual(60)
  }
  // As many different ids as calls means that no photo's thumbnail was requested twice.
  expect(new Set(make.mock.calls.map(([{ id }]) => id)).size).toBe(make.mock.calls.length)
})
