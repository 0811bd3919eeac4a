import { createRef } from 'react'
import { NEVER } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { JustifiedPhotoRows } from './JustifiedPhotoRows'

const sizes = [
  ['1080', '1440'],
  ['1440', '1080'],
  ['1000', '1500'],
]
const photos = Array.from({ length: 2000 }, (_, index) => {
  const [width, height] = sizes[index % sizes.length] ?? []
  return { img_url: `files/${index}.jpg`, width, height }
})

const scroller = createRef<HTMLDivElement>()
const onTap = vi.fn()
const wall = (count: number, mayGrow = false) => (
  <div ref={scroller} style={{ position: 'absolute', inset: 0, overflow: 'auto' }}>
    <JustifiedPhotoRows photos={photos.slice(0, count)} scroller={scroller} onTap={onTap} mayGrow={mayGrow} />
  </div>
)

beforeEach(() => {
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValue(NEVER)
})

it('gives the index of a photo in the whole list, also after another page', async () => {
  const screen = await render(wall(20))
  await expect.element(page.getByRole('button', { name: '第1张照片' })).toBeVisible()
  await screen.rerender(wall(40))
  scroller.current?.scrollTo(0, 1e6)
  await page.getByRole('button', { name: '第40张照片' }).click()
  expect(onTap).toHaveBeenLastCalledWith(39)
})

it.each<[string, number, boolean, string]>([
  ['waits for the next page with a row that is not full', 15, true, '第14张照片'],
  ['shows such a row at the end of the list', 15, false, '第15张照片'],
  ['shows it in a list that does not scroll', 1, true, '第1张照片'],
])('%s', async (_, count, mayGrow, last) => {
  await render(wall(count, mayGrow))
  await expect.element(page.getByRole('button', { name: '第1张照片' })).toBeVisible()
  scroller.current?.scrollTo(0, 1e6)
  await expect.element(page.getByRole('button', { name: /^第.*张照片$/ }).last()).toHaveAccessibleName(last)
})

it('keeps only the photos near the screen in the DOM', async () => {
  await render(wall(2000))
  const tiles = page.getByRole('button')
  for (const share of [0, 0.5, 1]) {
    const frame = scroller.current as HTMLDivElement
    frame.scrollTo(0, frame.scrollHeight * share)
    await expect.poll(() => tiles.elements().some((tile) => tile.getBoundingClientRect().top > 0)).toBe(true)
    expect(tiles.elements().length).toBeLessThanOrEqual(80)
  }
})
