/*
 * Drives the camera page inside a real page stack, with a test camera behind it. Tests read from
 * `camera` how many cameras are on and which sides were opened, and make its `open` fail to play a
 * refusal. Opening and closing take a while, so the expectations about them poll.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { CameraPage } from './CameraPage'
import { hideApp, startTestCamera } from './startTestCamera'

let camera: ReturnType<typeof startTestCamera>

beforeEach(async () => {
  startTestPage()
  camera = startTestCamera()
  await render(<PageStack />)
})

afterEach(() => {
  camera.end()
  vi.restoreAllMocks()
})

const button = (name: string) => page.getByRole('button', { name, exact: true })

async function leaveAndReturn() {
  hideApp(true)
  // The page takes notice when it is drawn.
  await new Promise((resolve) => setTimeout(resolve))
  hideApp(false)
}

it('keeps one camera on, and only while the page is visible', async () => {
  navigator.pushPage(<CameraPage />)
  await expect.poll(camera.on).toBe(1)
  await button('切换摄像头').click()
  await expect.poll(() => camera.opened).toEqual(['back', 'front'])
  hideApp(true)
  await expect.poll(camera.on).toBe(0)
  hideApp(false)
  // The front camera is opened a second time: the user's choice outlasts the time in which the
  // page is hidden.
  await expect.poll(() => camera.opened).toEqual(['back', 'front', 'front'])
  expect(camera.on()).toBe(1)
  navigator.pop()
  await expect.poll(camera.on).toBe(0)
})

it('asks once for a refused camera, tries it again at each return, and names the refusal at the shutter', async () => {
  camera.open.mockRejectedValue(new DOMException('No', 'NotAllowedError'))
  const result = navigator.pushPage(<CameraPage />)
  await button('始终允许').click()
  // One request came from opening the page, the second from the button of the dialog. The return
  // below makes it three, and the shutter four.
  await expect.poll(() => camera.open.mock.calls.length).toBe(2)
  await expect.element(button('始终允许')).not.toBeInTheDocument()
  const refusal = page.getByText('浏览器禁止了摄像头，请在浏览器设置中允许')
  await expect.element(refusal).toBeVisible()
  await leaveAndReturn()
  await expect.poll(() => camera.open.mock.calls.length).toBe(3)
  await button('拍照').click()
  await expect.poll(() => camera.open.mock.calls.length).toBe(4)
  await expect.element(button('始终允许')).not.toBeInTheDocument()
  // Choosing a camera brings the question back, even after it was answered once. Refusing there
  // closes the page, so its result is undefined.
  await button('切换摄像头').click()
  await button('禁止使用').click()
  expect(await result).toBeUndefined()
})

it('shows a refused camera once the user returns from allowing it', async () => {
  const refusal = new DOMException('No', 'NotAllowedError')
  // Two refusals are queued, for the opening and for the dialog's button. The third request, at
  // the return, gets the test camera.
  camera.open.mockRejectedValueOnce(refusal).mockRejectedValueOnce(refusal)
  navigator.pushPage(<CameraPage />)
  await button('始终允许').click()
  await expect.poll(() => camera.open.mock.calls.length).toBe(2)
  await leaveAndReturn()
  await expect.poll(camera.on).toBe(1)
})

it('closes with the photo that was kept, and stores no other', async () => {
  const result = navigator.pushPage(<CameraPage confirmText="发 送" />)
  await expect.poll(camera.on).toBe(1)
  await expect.element(page.getByText('Quovix')).not.toBeInTheDocument()
  await button('拍照').click()
  await button('重拍').click()
  await button('拍照').click()
  await button('发 送').click()
  const shot = await result
  expect(shot).toMatchObject({ kind: 'image', width: 320, height: 240 })
  // The first shot was dropped before it reached the library, as a photo is stored when it is
  // confirmed and not when it is taken.
  expect(await photoLibrary.assets('Camera')).toEqual([shot])
})
