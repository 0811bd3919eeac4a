import type { InternalAxiosRequestConfig } from 'axios'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { UploadedImage } from '@/models/UploadedImage'
import { reclaimDatabase } from '@/platform/database'
import { appFiles } from '@/platform/files'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { eventually } from './eventually'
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
  document.body.append(frame)
  const load = <Module,>(path: string): Promise<Module> =>
    (frame.contentWindow as Window & typeof globalThis).eval(`import('/src/${path}')`)
  const { ApiClient } = await load<typeof import('@/net/ApiClient')>('net/ApiClient.ts')
  ApiClient.httpClient.defaults.adapter = serve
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

async function serve(config: InternalAxiosRequestConfig) {
  const isForm = typeof config.data?.get === 'function'
  const part = (name: string): File | null => (isForm ? config.data.get(name) : null)
  // The app deletes what it has sent: read it now.
  const [image, original] = [await bytesOf(part('image')), await bytesOf(part('ori_image'))]
  received.push({ name: part('image')?.name ?? config.url, image, original })
  if (received.length === 2) {
    await new Promise<void>((resolve) => {
      answerLate = resolve
    })
  }
  return { data: { ret: '90', data: `files/${received.length}` }, status: 200, statusText: '', headers: {}, config }
}

beforeEach(() => {
  received = []
  // biome-ignore lint/suspicious/noDocumentCookie: as the server sets it
  document.cookie = 'username=100000201; Path=/'
})
afterEach(() => document.body.replaceChildren())

it.each(['a reload', 'a second window'])(
  'goes on after %s, with the very bytes that were on their way',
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
    await eventually(() => expect(received).toHaveLength(2))

    if (change === 'a reload') before.close()
    const after = await openWindow()
    await eventually(() => expect(received).toHaveLength(5))
    answerLate()
    await eventually(() => expect(after.queue.tasks).toEqual([]))

    expect(received.map(({ name }) => name)).toEqual(['a.jpg', 'b.jpg', 'b.jpg', 'c.jpg', closingPath])
    expect(received[2]?.image).toBe(received[1]?.image)
    expect(received[3]?.original).toBe(await bytesOf(files[2] as File))
  },
)

it('saves the pictures of an album as they came, each once', async () => {
  await reclaimDatabase()
  const queue = UploadImageTaskManager.instance
  const addresses = ['assets/img/add.png', 'assets/img/upload_error.png']
  const sourceItems = addresses.map((img_url, index) => UploadedImage.of({ img_url, name: `DSC.${index}.HEIC` }))
  const task = { taskType: 'downloadData', sourceItems } as const
  for (const _ of ['once', 'again']) {
    expect(await queue.addTask(task)).toBe('startUpload')
    await eventually(() => expect(queue.tasks).toEqual([]))
  }
  const saved = await photoLibrary.assets('Quovix')
  expect(saved.map(({ title }) => title)).toEqual(['DSC.1.png', 'DSC.0.png'])
  const [first] = saved
  const original = await (await fetch(`/${addresses[1]}`)).blob()
  expect(await bytesOf((first && (await photoLibrary.file(first))) ?? null)).toBe(await bytesOf(original))
})

it('fetches nothing again for a full phone until a person has made room', async () => {
  await reclaimDatabase()
  const queue = UploadImageTaskManager.instance
  const write = vi.spyOn(appFiles, 'write').mockRejectedValueOnce(new DOMException('', 'QuotaExceededError'))
  const taskType = 'downloadData'
  await queue.addTask({ taskType, sourceItems: ['assets/img/address.png'] })
  await eventually(() => expect(queue.notifier.value).toMatchObject({ uploadState: 'error', message: '手机空间不足' }))
  await queue.goOn()
  expect(queue.currentTask?.fault?.kind).toBe('refused')
  await queue.resume(queue.tasks[0] as UploadImageTask)
  await eventually(() => expect(queue.tasks).toEqual([]))
  expect(write).toHaveBeenCalledTimes(2)
})
