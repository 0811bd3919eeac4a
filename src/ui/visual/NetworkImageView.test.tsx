import { of, throwError } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { NetworkImageView, networkImageAddress, QVImageType } from './NetworkImageView'

const picture = () => document.querySelector<HTMLImageElement>('img[src^="blob:"]')
const shown = () => vi.waitUntil(() => picture()?.complete && picture()?.src)

const { head_circle, head_rectangle, photo_wall_400, full, nomal, nomal_rectangle, none } = QVImageType

it.each<[keyof typeof QVImageType, QVImageType, number | undefined, number | undefined, string]>([
  ['head_circle', head_circle, 30, undefined, '_60x60'],
  ['head_rectangle', head_rectangle, undefined, 40, '_40x40'],
  ['photo_wall_400', photo_wall_400, undefined, undefined, '_400x400'],
  ['nomal', nomal, 100.2, 50, '_201x100'],
  ['nomal_rectangle', nomal_rectangle, undefined, 193, '_386x386'],
  ['nomal', nomal, undefined, undefined, ''],
  ['full', full, undefined, undefined, ''],
  ['none', none, 100, 50, ''],
])('asks for a copy of the right size: %s', (_, type, width, height, suffix) => {
  expect(networkImageAddress('a/b.jpg', type, width, height)).toBe(`${window.location.origin}/a/b.jpg${suffix}`)
  const complete = 'https://other.example/face.jpg'
  expect(networkImageAddress(complete, type, width, height)).toBe(complete)
})

it.each([
  'works/up_series/?spu_id=s1107&x=',
  `${window.location.origin}/usr/pickup_sms/?x=.jpg`,
  `${window.location.protocol}usr/pickup_sms/`,
])('requests nothing but files, though other users write the addresses of pictures: %s', (address) => {
  expect(networkImageAddress(address, nomal_rectangle, 193)).toBe(`${window.location.origin}/files/`)
})

const isThere = (address: string) =>
  fetch(address).then(
    () => true,
    () => false,
  )

it('releases the blob URL of a picture when its address changes', async () => {
  const view = (name: string) => <NetworkImageView address={`assets/img/${name}`} imageType={none} width={50} />
  const screen = await render(view('add.png'))
  const old = (await shown()) as string
  await screen.rerender(view('like.png'))
  expect(picture()?.src).not.toBe(old)
  await expect.poll(() => isThere(old)).toBe(false)
  const next = (await shown()) as string
  await screen.unmount()
  await expect.poll(() => isThere(next)).toBe(false)
})

it('sends no request without an address', async () => {
  const asked = vi.spyOn(ImageCacheManager.instance, 'picture')
  await render(<NetworkImageView address="" imageType={head_circle} />)
  expect(asked).not.toHaveBeenCalled()
})

it('retries when tapped, and does not pass the tap on to the button around it', async () => {
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValueOnce(throwError(() => new Error('offline')))
  const open = vi.fn()
  await render(
    <button type="button" onClick={open}>
      <NetworkImageView address="assets/img/add.png" imageType={none} width={150} />
    </button>,
  )
  await page.getByText('重新加载~').click()
  await shown()
  expect(open).not.toHaveBeenCalled()
})

it('loads the picture when the network returns', async () => {
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValueOnce(throwError(() => new Error('offline')))
  await render(<NetworkImageView address={`${window.location.origin}/assets/img/add.png`} imageType={head_circle} />)
  expect(picture()).toBeNull()
  ConnectivityMonitor.changes.next('mobile')
  await vi.waitUntil(picture)
})

it('fetches a damaged picture anew, but only once without a tap', async () => {
  const damaged = of('blob:damaged')
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValueOnce(damaged)
  const screen = await render(<NetworkImageView address="assets/img/add.png" imageType={none} width={150} />)
  await vi.waitUntil(() => picture()?.naturalWidth)
  await screen.unmount()

  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValue(damaged)
  await render(<NetworkImageView address="assets/img/add.png" imageType={none} width={150} />)
  await expect.element(page.getByText('重新加载~')).toBeVisible()
})
