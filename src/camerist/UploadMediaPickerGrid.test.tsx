/*
 * Shows the grid in a real browser with 300 photos on a scrolling page, so that layout and scroll
 * position decide which tiles exist. The picker is mocked, and one spy receives whatever the grid
 * reports.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pickImages } from '@/media/picker/pickImages'
import { UploadedImage } from '@/models/UploadedImage'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { type PhotoUploadSection, UploadMediaPickerGrid } from './UploadMediaPickerGrid'

vi.mock('@/media/picker/pickImages', () => ({ pickImages: vi.fn() }))

const photos = Array.from({ length: 300 }, (_, place) => UploadedImage.of({ name: `${place}` }))
const section: PhotoUploadSection = { type: 'image', title: '照片', addText: '添加', limit: 300, items: photos }
const tiles = () => page.getByRole('button', { name: /^删除/ }).elements().length

it('renders only a part of many photos, deletes one, and keeps all when the picker is cancelled', async () => {
  const changed = vi.fn()
  await render(
    <div style={{ height: 700 }}>
      <PageScaffold scrolls>
        <p style={{ height: 500 }}>Something above the photos</p>
        <UploadMediaPickerGrid section={section} onChanged={changed} />
      </PageScaffold>
    </div>,
  )
  // Undefined is what a cancelled picker gives. The grid must then stay silent, or the single call
  // expected at the end would be two.
  vi.mocked(pickImages).mockResolvedValue(undefined)
  await page.getByRole('button', { name: '添加', exact: true }).click()
  expect(pickImages).toHaveBeenCalledOnce()
  expect(tiles()).toBeLessThanOrEqual(60)

  // With four columns, photo 298 lies in the last of 75 rows. The browser cuts the huge offset
  // down to the bottom.
  document.querySelector('main')?.scrollTo(0, 1e6)
  await page.getByRole('button', { name: '删除 298' }).click()
  expect(tiles()).toBeLessThanOrEqual(60)
  expect(changed).toHaveBeenCalledExactlyOnceWith(photos.filter(({ name }) => name !== '298'))
})
