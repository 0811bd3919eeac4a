/*
 * Lets the scanner read a QR code that is drawn on the test camera's canvas or uploaded as a PNG
 * file. What `camera.pen` draws is what the scanner sees. `onScan` returns a promise that stays
 * open until the test calls `goOn`, so a test decides how long the scanner is paused. Every test
 * starts with the scan page open and its camera on.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { QrScanView, type ScanSource } from './QrScanView'
import { startTestCamera } from './startTestCamera'

/** The QR code of "HELLO", a number for each row of squares. */
const rows = [
  ...[0x1fc97f, 0x105241, 0x17485d, 0x17525d, 0x17475d, 0x105d41, 0x1fd57f, 0x000700, 0x1f79aa, 0x14812f, 0x005e99],
  ...[0x0fa430, 0x0cde94, 0x001bcb, 0x1fd565, 0x104fc9, 0x175124, 0x175524, 0x175294, 0x105435, 0x1fd294],
]

/**
 * The code has 21 squares of 8 pixels, 168 in all. Starting at 76 and 36 puts it in the middle of
 * 320 by 240 pixels, with the white margin around it that QR readers need.
 */
function drawCode(pen: CanvasRenderingContext2D) {
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, 320, 240)
  pen.fillStyle = 'black'
  for (const [y, row] of rows.entries()) {
    // Bit 20 is the leftmost square of a row, bit 0 the rightmost.
    for (let x = 0; x < 21; x++) if ((row >> (20 - x)) & 1) pen.fillRect(76 + 8 * x, 36 + 8 * y, 8, 8)
  }
}

const photoOf = ({ canvas }: CanvasRenderingContext2D) =>
  new Promise<File>((resolve) => {
    canvas.toBlob((blob) => resolve(new File([blob as Blob], 'photo.png', { type: 'image/png' })))
  })

let camera: ReturnType<typeof startTestCamera>
/**
 * Settles the promise of the latest `onScan` call, so it has to be called before the next report
 * is expected.
 */
let goOn: () => void
const onScan = vi.fn(
  (_text: string | undefined, _from: ScanSource) =>
    new Promise<void>((resolve) => {
      goOn = resolve
    }),
)

beforeEach(async () => {
  onScan.mockClear()
  startTestPage()
  camera = startTestCamera()
  await render(<PageStack />)
  navigator.pushPage(<QrScanView onScan={onScan} />)
  await expect.poll(camera.on).toBe(1)
})

afterEach(() => {
  camera.end()
  vi.restoreAllMocks()
})

it('reports a code once, and pauses the camera until the caller is done with it', async () => {
  drawCode(camera.pen)
  await expect.poll(() => onScan.mock.calls).toEqual([['HELLO', 'camera']])
  await expect.poll(camera.on).toBe(0)
  // The code is still in view, so the camera finds it anew as soon as it is back on.
  goOn()
  await expect
    .poll(() => onScan.mock.calls)
    .toEqual([
      ['HELLO', 'camera'],
      ['HELLO', 'camera'],
    ])
})

it('reads a photo of the phone, and says when there is no code', async () => {
  const { pen } = camera
  const blank = await photoOf(pen)
  const album = page.getByLabelText('从相册选择')
  await userEvent.upload(album, blank)
  await expect.poll(() => onScan.mock.calls).toEqual([[undefined, 'photo']])
  goOn()
  drawCode(pen)
  const photo = await photoOf(pen)
  // `drawCode` leaves the pen black, so this covers the code: the camera no longer sees it, and
  // the next report can come from the photo.
  pen.fillRect(0, 0, 320, 240)
  onScan.mockClear()
  await userEvent.upload(album, photo)
  await expect.poll(() => onScan.mock.calls).toEqual([['HELLO', 'photo']])
})

it('still reads photos when the user has refused the camera, and does not ask again', async () => {
  navigator.pop()
  camera.open.mockRejectedValue(new DOMException('No', 'NotAllowedError'))
  navigator.pushPage(<QrScanView onScan={onScan} />)
  // This answers the dialog of the refused camera. The page stays open, since `QrScanView` passes
  // an `onRefused` that does nothing.
  await page.getByRole('button', { name: '禁止使用' }).click()
  const { pen } = camera
  const asked = camera.open.mock.calls.length
  // `last` picks the input of the new page in case that of the closed one is still in the
  // document.
  await userEvent.upload(page.getByLabelText('从相册选择').last(), await photoOf(pen))
  await expect.poll(() => onScan.mock.calls).toEqual([[undefined, 'photo']])
  goOn()
  drawCode(pen)
  await userEvent.upload(page.getByLabelText('从相册选择').last(), await photoOf(pen))
  await expect
    .poll(() => onScan.mock.calls)
    .toEqual([
      [undefined, 'photo'],
      ['HELLO', 'photo'],
    ])
  // Each photo pauses the scanner and lets it go on again, and neither of the two may lead to
  // another request for the camera.
  expect(camera.open).toHaveBeenCalledTimes(asked)
})
