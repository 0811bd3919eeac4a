import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { UploadedImage } from '@/models/UploadedImage'
import { login } from '@/net/login'
import { appFiles } from '@/platform/files'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { reclaimDatabase } from '@/platform/reclaimDatabase'
import type { UploadImageTask } from './UploadImageTask'
import { UploadImageTaskManager } from './UploadImageTaskManager'

const closingPath = '/orders/accomplish_upload_refine_signal/'

/** What has reached the server, in order: a photo with its bytes, or a request without one. */
let received: { name?: string; image: string; original: string }[]
/** Holds back the answer to the second photo. */
let answerLate: () => void

/** The app in a window of its own, with its own modules. The test is its server. */
async function openWindow() {
  const frame = document.createElement('iframe')
  // Any file of the server: the app builds its addresses from `location.origin`, which `about:blank` lacks.
  frame.src = '/assets/img/add.png'
  document.body.append(frame)
  await new Promise((resolve) => {
    frame.onload = resolve
  })
  const load = <Module,>(path: string): Promise<Module> =>
    (frame.contentWindow as Window & typeof globalThis).eval(`import('/src/${path}')`)
  const { ApiClient } = await load<typeof import('@/net/ApiClient')>('net/ApiClient.ts')
  ApiClient.request = serve
  const { UploadImageTaskManager } = await load<typeof import('./UploadImageTaskManager')>(
    'media/upload/UploadImageTaskManager.ts',
  )
  const { goOnWithUploads, startUploads } = await load<typeof import('./startUploads')>('media/upload/startUploads.ts')
  const { photoLibrary } = await load<typeof import('@/platform/media/photoLibrary')>('platform/media/photoLibrary.ts')
  await startUploads()
  await goOnWithUploads()
  return { queue: UploadImageTaskManager.instance, photoLibrary, close: () => frame.remove() }
}

const bytesOf = async (file: Blob | null) => [...new Uint8Array((await file?.arrayBuffer()) ?? [])].join()

async function serve(_method: string, path: string, params?: object) {
  // Each window has a `FormData` class of its own, so `instanceof` would fail.
  const form = params && 'get' in params ? (params as FormData) : undefined
  const part = (name: string) => (form?.get(name) ?? null) as File | null
  // The app deletes what it has sent: read it now.
  const [image, original] = [await bytesOf(part('image')), await bytesOf(part('ori_image'))]
  received.push({ name: part('image')?.name ?? path, image, original })
  if (received.length === 2) {
    await new Promise<void>((resolve) => {
      answerLate = resolve
    })
  }
  return { ret: '90', data: `files/${received.length}` }
}

beforeEach(() => {
  received = []
  // biome-ignore lint/suspicious/noDocumentCookie: as the server sets it
  document.cookie = 'username=100000201; Path=/'
  login.take()
})
afterEach(() => {
  vi.restoreAllMocks()
  document.body.replaceChildren()
})

it.each(['a reload', 'a second window'])(
  'goes on after %s, and sends the interrupted photo again with the same bytes',
  async (change) => {
    const before = await openWindow()
    const files = await Promise.all(
      ['a.jpg', 'b.jpg', 'c.jpg'].map((name, index) => makeTestPhoto(name, { width: 50 + index })),
    )
    const sourceItems = []
    for (const file of files) sourceItems.push(await before.photoLibrary.add(file, 'phone'))
    expect(await before.queue.addTask({ taskType: 'uploadTruing', sourceItems, finishParams: 'o1' })).toBe(
      'startUpload',
    )
    await vi.waitFor(() => expect(received).toHaveLength(2))

    if (change === 'a reload') before.close()
    const after = await openWindow()
    await vi.waitFor(() => expect(received).toHaveLength(5))
    answerLate()
    await vi.waitFor(() => expect(after.queue.tasks).toEqual([]))

    expect(received.map(({ name }) => name)).toEqual(['a.jpg', 'b.jpg', 'b.jpg', 'c.jpg', closingPath])
    expect(received[2]?.image).toBe(received[1]?.image)
    expect(received[3]?.original).toBe(await bytesOf(files[2] as File))
  },
)

/** Files that a window has handed to the phone: their names, and what lies in an archive. */
function watchPhone() {
  const given: { name: string; photos?: string[] }[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(async function (this: HTMLAnchorElement) {
    const file = { name: this.download } as (typeof given)[number]
    given.push(file)
    if (!file.name.endsWith('.zip')) return
    const text = new TextDecoder('latin1').decode(await (await fetch(this.href)).arrayBuffer())
    // Each file stands behind a header of its own.
    file.photos = text
      .split('PK\u0003\u0004')
      .slice(1)
      .map((part) => part.slice(26, 26 + part.charCodeAt(22)))
  })
  return given
}

const album = (...sourceItems: (UploadedImage | string)[]) =>
  ({ taskType: 'downloadData', sourceItems, finishParams: { order_id: 'o1', archive: '双人半日' } }) as const

it('saves an album as one archive, after a reload in the middle and without photos that the server no longer has', async () => {
  const before = await openWindow()
  const [add, gone] = ['assets/img/add.png', 'assets/img/gone.png']
  const stopped = new Promise<void>((resolve) => {
    before.queue.notifier.subscribe(({ uploadState }) => {
      if (uploadState !== 'success') return
      before.close()
      resolve()
    })
  })
  before.queue.addTask(album(add, gone, add, 'assets/img/address.png'))
  await stopped

  vi.spyOn(XMLHttpRequest.prototype, 'status', 'get').mockImplementation(function (this: XMLHttpRequest) {
    return this.responseURL.endsWith(gone) ? 404 : 200
  })
  await reclaimDatabase()
  const given = watchPhone()
  const told: unknown[] = []
  const queue = UploadImageTaskManager.instance
  queue.notifier.subscribe(({ uploadState, data }) => uploadState === 'finish' && told.push(data))
  await queue.goOn()
  await vi.waitFor(() =>
    expect(given).toEqual([{ name: '双人半日.zip', photos: ['add.png', 'add (2).png', 'address.png'] }]),
  )
  await vi.waitFor(() => expect(told).toEqual([1]))
})

it('saves the pictures of an album unchanged, each once', async () => {
  await reclaimDatabase()
  watchPhone()
  const queue = UploadImageTaskManager.instance
  const addresses = ['assets/img/add.png', 'assets/img/upload_error.png']
  const pictures = addresses.map((img_url, index) => UploadedImage.of({ img_url, name: `DSC.${index}.HEIC` }))
  for (const asset of await photoLibrary.assets('Quovix')) await photoLibrary.remove(asset)
  for (const _ of ['once', 'again']) {
    expect(await queue.addTask(album(...pictures))).toBe('startUpload')
    await vi.waitFor(() => expect(queue.tasks).toEqual([]))
  }
  const saved = await photoLibrary.assets('Quovix')
  expect(saved.map(({ title }) => title)).toEqual(['DSC.1.png', 'DSC.0.png'])
  const [first] = saved
  const original = await (await fetch('/assets/img/upload_error.png')).blob()
  expect(await bytesOf((first && (await photoLibrary.file(first))) ?? null)).toBe(await bytesOf(original))
})

it.each([
  ['a photo', () => vi.spyOn(appFiles, 'write').mockRejectedValueOnce(new DOMException('', 'QuotaExceededError'))],
  ['the archive', () => vi.spyOn(Response.prototype, 'blob').mockRejectedValueOnce(new TypeError())],
])('does not retry automatically when the disk is too full for %s, only when the user asks', async (_, fill) => {
  await reclaimDatabase()
  const given = watchPhone()
  const queue = UploadImageTaskManager.instance
  for (const asset of await photoLibrary.assets('Quovix')) await photoLibrary.remove(asset)
  fill()
  await queue.addTask(album('assets/img/address.png', 'assets/img/add.png'))
  await vi.waitFor(() => expect(queue.notifier.value).toMatchObject({ uploadState: 'error', message: '手机空间不足' }))
  await queue.goOn()
  expect(queue.currentTask?.fault?.kind).toBe('refused')
  expect(given).toEqual([])
  await queue.resume(queue.tasks[0] as UploadImageTask)
  await vi.waitFor(() => expect(given).toHaveLength(1))
})
