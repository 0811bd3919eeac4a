/*
 * Drives the preview with clicks and keys in a browser, and checks what it leaves in the
 * `UploadedImage` records handed to it. Each test draws a new `PageStack` first. After
 * `navigator.pop()` it awaits the promise from `openPicturePreview`, so that one visit has ended
 * before the next begins.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { UploadedImage } from '@/models/UploadedImage'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { openPicturePreview } from './openPicturePreview'

beforeEach(async () => {
  startTestPage()
  await render(<PageStack />)
})

/**
 * Unless `exact` is set, a text matches a part of the name. The button for notes needs that,
 * because its name also holds a colon and the note itself.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name })

it('writes selection marks and notes into the records of the caller', async () => {
  const localFile = await makeTestPhoto('a.jpg')
  // Both records share one file, so the name is what tells them apart on the page.
  const photos = ['a.jpg', 'b.jpg'].map((name) => UploadedImage.of({ localFile, name }))
  const [, photo] = photos as [UploadedImage, UploadedImage]
  const onSelectionChanged = vi.fn()
  const bars = { topBarType: 'select_pic_remark', bottomBarType: 'select_pic_remark', showName: true } as const
  const closed = openPicturePreview(photos, 1, { ...bars, onSelectionChanged })
  await expect.element(page.getByText('2/2')).toBeVisible()
  await expect.element(page.getByText('b.jpg')).toBeVisible()

  await button('选择').click()
  // The record is changed in the click handler itself, so it can be read without polling.
  expect(photo.selected).toBe(true)
  expect(onSelectionChanged).toHaveBeenCalledWith(1, photos, true)

  await button('填写精修意见').click()
  await userEvent.keyboard('天空蓝一些')
  await button('保存').click()
  expect(photo.requirement).toBe('天空蓝一些')
  // The first dialog is still closing.
  await expect.element(page.getByRole('textbox')).not.toBeInTheDocument()
  await button('修改精修意见').click()
  await userEvent.clear(page.getByRole('textbox'))
  await button('取消').click()
  expect(photo.requirement).toBe('天空蓝一些')

  navigator.pop()
  await closed
})

it('keeps a typed note after a tap beside its dialog, for that photo alone, until 取消', async () => {
  const localFile = await makeTestPhoto('a.jpg')
  const photos = ['a.jpg', 'b.jpg'].map((name) => UploadedImage.of({ localFile, name }))
  const field = page.getByRole('textbox')
  /** Opens the note of a photo, expects what stands there, and closes the preview again. */
  const visit = async (place: number, text: string, leave: () => Promise<void>) => {
    const closed = openPicturePreview(photos, place, { bottomBarType: 'select_pic_remark' })
    await button('填写精修意见').click()
    await expect.element(field).toHaveValue(text)
    await leave()
    await expect.element(field).not.toBeInTheDocument()
    navigator.pop()
    await closed
  }
  const tapBeside = () => page.getByRole('dialog').click({ position: { x: 5, y: 5 } })
  // The order matters, as each visit sees what the last one left: photo 0 gets a draft, photo 1
  // must not show it, photo 0 shows it again and drops it with 取消, and then begins empty.
  await visit(0, '', async () => {
    await userEvent.keyboard('天空蓝一些')
    await tapBeside()
  })
  await visit(1, '', tapBeside)
  await visit(0, '天空蓝一些', () => button('取消').click())
  await visit(0, '', tapBeside)
  // A draft is not a saved note, so neither record was written to.
  expect(photos.map(({ requirement }) => requirement)).toEqual([undefined, undefined])
})
