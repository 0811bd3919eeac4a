/*
 * Drives the grid in a real browser with the picker replaced by a mock, and checks what reaches
 * the owner through `onChanged` and `onDelete`. The grid holds no list of its own, so a test that
 * needs a changed list renders again with new props. Records are compared as objects where it
 * matters, for a picture that stays must keep the record it had.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { UploadedImage } from '@/models/UploadedImage'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { AddImageGridView } from './AddImageGridView'
import { pickImages } from './pickImages'

// Vitest moves this call above the imports, so the grid itself gets the mocked function, too.
vi.mock('./pickImages', () => ({ pickImages: vi.fn() }))

const asset = (title: string) => ({ id: title, title, kind: 'image' }) as AlbumAsset
const [a, b, c] = ['a', 'b', 'c'].map(asset) as [AlbumAsset, AlbumAsset, AlbumAsset]
/**
 * Has an address but no `pickedAsset`, so it counts as kept in both modes and takes a place from
 * the picker.
 */
const saved = UploadedImage.of({ name: 'saved', img_url: `${window.location.origin}/assets/img/add.png` })
const image = (pickedAsset: AlbumAsset) => UploadedImage.of({ pickedAsset, name: pickedAsset.title })

const changed = vi.fn()
const deleted = vi.fn()
// Both mocks are shared by the tests. Without this, calls from an earlier row would break the
// checks for no call and for exactly one.
beforeEach(() => {
  changed.mockClear()
  deleted.mockClear()
})

// `room` is `maxCount` minus the kept pictures. When the choice is changed, only `saved` is kept:
// 5 - 1 = 4, and a and b are offered as picked. When appending, all three are kept: 5 - 3 = 2, and
// nothing is offered.
it.each([
  { way: 'changes the choice', appends: false, offered: [a, b], answer: [b, c], names: ['saved', 'b', 'c'] },
  { way: 'adds to the choice', appends: true, offered: [], answer: [b, c], names: ['saved', 'a', 'b', 'c'], room: 2 },
  { way: 'was cancelled', appends: false, offered: [a, b], answer: undefined, names: undefined },
])('keeps pictures and their records when the picker $way', async ({ appends, offered, answer, names, room = 4 }) => {
  const images = [saved, image(a), image(b)]
  vi.mocked(pickImages).mockResolvedValue(answer)
  await render(<AddImageGridView {...{ images, appends }} maxCount={5} onChanged={changed} onDelete={deleted} />)
  await page.getByRole('button', { name: '添加图片' }).click()
  expect(pickImages).toHaveBeenLastCalledWith(room, { picked: offered })
  if (!names) return expect(changed).not.toHaveBeenCalled()
  await expect.poll(() => changed.mock.lastCall?.[0].map(({ name }: UploadedImage) => name)).toEqual(names)
  // Compares by identity: b was in the form before, so its old record must come back and not a new
  // one with the same name.
  expect(changed.mock.lastCall?.[0]).toContain(images[2])
  // Picture a was missing from the answer b, c, so it is reported as removed. Appending removes
  // nothing.
  expect(deleted.mock.calls).toEqual(appends ? [] : [[images[1]]])
})

it('deletes the right picture, reports it, and offers its place again', async () => {
  const images = [saved, image(a), image(b)]
  const grid = (shown: UploadedImage[]) => (
    <AddImageGridView images={shown} maxCount={3} onChanged={changed} onDelete={deleted} />
  )
  const screen = await render(grid(images))
  // Three pictures fill `maxCount`, so there is no tile for adding.
  await expect.element(page.getByRole('button', { name: '添加图片' })).not.toBeInTheDocument()
  await page.getByRole('button', { name: '删除 a' }).click()
  expect(deleted).toHaveBeenCalledExactlyOnceWith(images[1])
  expect(changed).toHaveBeenCalledExactlyOnceWith([saved, images[2]])
  await screen.rerender(grid([saved, images[2] as UploadedImage]))
  await expect.element(page.getByRole('button', { name: '添加图片' })).toBeVisible()
})

it('keeps a picture that came into the list while the picker was open', async () => {
  // Placeholder until the mocked promise hands over its `resolve`, which lets the test decide when
  // the picker answers.
  let answer = (_: AlbumAsset[]) => {}
  vi.mocked(pickImages).mockReturnValue(
    new Promise((resolve) => {
      answer = resolve
    }),
  )
  const grid = (images: UploadedImage[]) => (
    <AddImageGridView images={images} maxCount={5} onChanged={changed} appends />
  )
  const screen = await render(grid([saved]))
  await page.getByRole('button', { name: '添加图片' }).click()
  // The order matters: a arrives after the tap and before the answer, so the tap's own render knew
  // only `saved`. The answer must be added to the latest list, or a would be lost.
  await screen.rerender(grid([saved, image(a)]))
  answer([b])
  await expect
    .poll(() => changed.mock.lastCall?.[0].map(({ name }: UploadedImage) => name))
    .toEqual(['saved', 'a', 'b'])
})
