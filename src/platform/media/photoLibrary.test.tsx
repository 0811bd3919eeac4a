/*
 * Runs importing and the photo library against media generated on the spot, with failures injected
 * by spies on the files, the database and the DOM. The tests share one library and its `account`
 * function, so the setup before each test restores the spies, signs in "fish" and empties what
 * that account sees. The reload test works differently: it loads separate instances of the library
 * in iframes, whose database is lost with the frame while the files stay.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openDatabase } from '@/platform/database'
import { appFiles } from '@/platform/files'
import { describeMedia } from './describeMedia'
import { importFiles } from './importFiles'
import { makeTestPhoto } from './makeTestPhoto'
import { type AlbumAsset, photoLibrary } from './photoLibrary'

// Other tests in this browser may have left something in the library.
beforeEach(async () => {
  // Comes before the cleanup, which would otherwise run against a spy left by the previous test.
  vi.restoreAllMocks()
  photoLibrary.account = () => 'fish'
  // Removes only what "fish" is offered, one page of at most 50. Photos that a test left to "deer"
  // stay stored, but no query for "fish" returns them.
  for (const asset of await photoLibrary.assets('Recent')) await photoLibrary.remove(asset)
})

const photos = (...names: string[]) => Promise.all(names.map((name) => makeTestPhoto(name)))
const titles = async () => (await photoLibrary.assets('Recent')).map(({ title }) => title)

/** Records a canvas for 1.5 seconds: the clip lasts at least one second, even if a busy machine begins late. */
async function makeClip(name: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 64, height: 48 })
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D
  const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: 'video/webm' })
  // Without a time slice, the recorder delivers its data once, after `stop`, so the first event
  // holds the whole clip.
  const stopped = new Promise<Blob>((resolve) => {
    recorder.ondataavailable = ({ data }) => resolve(data)
  })
  recorder.start()
  // The stream gets a new frame only when the canvas is painted, so the drawing must go on until
  // the recording ends.
  const timer = setInterval(() => pen.fillRect(0, 0, Math.random() * 64, 48), 30)
  setTimeout(() => recorder.stop(), 1500)
  const recorded = await stopped
  clearInterval(timer)
  return new File([recorded], name, { type: 'video/webm' })
}

it('imports the files that can be sent, and names the others', async () => {
  const clip = await makeClip('clip.webm')
  const [good, late] = await photos('good.jpg', 'late.jpg')
  const cloud = new File(['a photo that the phone has yet to fetch'], 'cloud.jpg')
  cloud.slice = () => {
    throw new DOMException('', 'NotReadableError')
  }
  // The good photos stand first and last, to show that a refusal does not end the import. In
  // "damaged.jpg" the segment after the start marker has length 0, below the minimum of 2, so
  // `readPictureHead` finds no picture.
  const files = [
    good as File,
    cloud,
    new File([], 'empty.jpg'),
    new File(['no picture at all, whatever its name says'], 'text.jpg', { type: 'image/jpeg' }),
    new File([new Uint8Array([0xff, 0xd8, 0xff, 0xe1, ...new Uint8Array(40)])], 'damaged.jpg', { type: 'image/jpeg' }),
    new File(['\0\0\0\x18ftypheic and the photo of an iPhone'], 'phone.heic'),
    clip,
    late as File,
  ]
  const { assets, refused, missing } = await importFiles(files, { longest: 0.5 })
  expect(assets.map(({ title }) => title)).toEqual(['good.jpg', 'late.jpg'])
  expect(refused).toEqual([
    { name: 'cloud.jpg', fault: 'out of reach' },
    { name: 'empty.jpg', fault: 'empty' },
    { name: 'text.jpg', fault: 'unreadable' },
    { name: 'damaged.jpg', fault: 'unreadable' },
    { name: 'phone.heic', fault: 'foreign format' },
    { name: 'clip.webm', fault: 'too long' },
  ])
  expect(missing).toBe(0)

  // The clip is a moment longer than that.
  const longest = Math.floor((await describeMedia(clip)).duration)
  const [asset] = (await importFiles([clip], { longest })).assets
  // The query cuts the duration to whole seconds: a clip of 1.4 s counts as 1 and passes a limit
  // of 1.
  expect(await photoLibrary.assets('Videos', { longest })).toEqual([asset])
  expect(asset).toMatchObject({ kind: 'video', width: 64, height: 48 })
  expect((await photoLibrary.thumbnail(asset as never))?.type).toBe('image/jpeg')
  // Recent counts both photos and the clip. Camera and Quovix are empty, so they are left out.
  expect(await photoLibrary.albums()).toEqual([
    { name: 'Recent', count: 3 },
    { name: 'Videos', count: 1 },
  ])
})

it('imports a video whose size the browser reports late', async () => {
  const clip = await makeClip('clip.webm')
  const width = vi.spyOn(HTMLVideoElement.prototype, 'videoWidth', 'get').mockReturnValue(0)
  // Taken before the spy is set, or the replacement would call itself without end.
  const createElement = document.createElement.bind(document)
  vi.spyOn(document, 'createElement').mockImplementation((name: string) => {
    const element = createElement(name)
    const report = () => {
      // The real width must be back before the event: `openVideo` reads it again after `resize`
      // and throws if it is still 0. The 100 ms stay well below its `sizeDelay` of 1000.
      width.mockRestore()
      element.dispatchEvent(new Event('resize'))
    }
    element.addEventListener('loadeddata', () => setTimeout(report, 100), { once: true })
    return element
  })
  const { assets, refused } = await importFiles([clip])
  expect(refused).toEqual([])
  expect(assets[0]).toMatchObject({ kind: 'video', width: 64, height: 48 })
})

it('keeps the files that were imported before the disk was full, and nothing of the interrupted copy', async () => {
  const write = appFiles.write
  vi.spyOn(appFiles, 'write').mockImplementation(async (path, content) => {
    // The count includes the current call: the first write sees 1 and passes, the second sees 2
    // and fails.
    if (vi.mocked(appFiles.write).mock.calls.length > 1) throw new DOMException('', 'QuotaExceededError')
    await write(path, content)
  })
  const outcome = await importFiles(await photos('1.jpg', '2.jpg', '3.jpg'))
  expect([outcome.assets.length, outcome.missing]).toEqual([1, 2])
  expect(await titles()).toEqual(['1.jpg'])
})

it('shows a photo whose thumbnail finds no room on the disk', async () => {
  const [asset] = (await importFiles(await photos('1.jpg'))).assets
  const database = await openDatabase()
  const execute = database.execute.bind(database)
  vi.spyOn(database, 'execute').mockImplementation((sql, values) => {
    // Only inserts fail, so the lookup of a stored thumbnail still works and the new one is
    // returned unsaved.
    if (sql.startsWith('insert')) throw new DOMException('', 'QuotaExceededError')
    return execute(sql, values)
  })
  expect((await photoLibrary.thumbnail(asset as AlbumAsset))?.type).toBe('image/jpeg')
})

it('shows a photo once, on top, however often it is imported', async () => {
  const [first, ...others] = await photos('1.jpg', '2.jpg', '3.jpg')
  await importFiles([first as File, ...others])
  const [newest] = await photoLibrary.assets('Recent', { limit: 1 })
  // Name and date differ, so only the comparison of bytes can recognise the photo. It keeps its
  // old title.
  await importFiles([new File([first as File], 'again.jpg', { lastModified: 2 })])
  expect(await titles()).toEqual(['1.jpg', '3.jpg', '2.jpg'])
  // `newest` is 3.jpg. With places 1, 2 and 3 at first, 1.jpg has moved to 4, so only 2.jpg lies
  // below place 3.
  expect((await photoLibrary.assets('Recent', { after: newest })).map(({ title }) => title)).toEqual(['2.jpg'])
})

it('offers each account its own photos, and deletes its copies after the logout when no draft needs them', async () => {
  const [first, held] = await photos('1.jpg', 'held.jpg')
  const copy = await photoLibrary.add(first as File, 'phone')
  const draft = await photoLibrary.add(held as File, 'phone')
  await photoLibrary.add(await makeTestPhoto('shot.jpg'), 'Camera')

  photoLibrary.account = () => 'deer'
  expect([await titles(), await photoLibrary.albums()]).toEqual([[], [{ name: 'Recent', count: 0 }]])
  // The same photo of the phone, for another account.
  const other = await photoLibrary.add(first as File, 'phone')

  // The order matters: this takes the owner from both phone copies but not from the camera shot,
  // and `dropWithheld` then deletes what has no owner, except the draft.
  await photoLibrary.withholdCopies('fish')
  await photoLibrary.dropWithheld([draft.id])
  // `file` ignores owners, so it still finds the draft, which no album offers.
  const isThere = async (asset: AlbumAsset) => (await photoLibrary.file(asset)) !== undefined
  expect(await Promise.all([copy, draft, other].map(isThere))).toEqual([false, true, true])
  expect(await titles()).toEqual(['1.jpg'])
  photoLibrary.account = () => 'fish'
  expect(await titles()).toEqual(['shot.jpg'])
})

/** Starts the app where files are stored, but the database is in memory. */
async function startInMemory() {
  const frame = document.createElement('iframe')
  document.body.append(frame)
  const page = frame.contentWindow as Window & typeof globalThis
  // Must be replaced before the library is imported below, so that a worker it starts gets the
  // changed storage.
  page.Worker = class extends page.Worker {
    constructor(address: URL) {
      const noFiles = 'data:text/javascript,navigator.storage.getDirectory = () => Promise.reject(new Error())'
      // Imports are evaluated in order, so `getDirectory` already fails when the worker's own
      // script begins. The page itself keeps its access to files.
      const lines = [noFiles, address.href].map((file) => `import ${JSON.stringify(file)}`).join('\n')
      super(URL.createObjectURL(new Blob([lines], { type: 'text/javascript' })), { type: 'module' })
    }
  }
  // Evaluated inside the frame, so that the module is loaded anew there, with its own `inUse` and
  // `prepared`.
  const opened: typeof import('./photoLibrary') = await page.eval(`import('/src/platform/media/photoLibrary.ts')`)
  return { library: opened.photoLibrary, close: () => frame.remove() }
}

it('keeps the photos of drafts through a reload where the database is in memory, and deletes the others', async () => {
  const [drafted, other, later] = (await photos('drafted.jpg', 'other.jpg', 'later.jpg')) as [File, File, File]
  const before = await startInMemory()
  const held = await before.library.add(drafted, 'phone')
  const lost = await before.library.add(other, 'phone')
  before.close()

  const { library, close } = await startInMemory()
  await library.add(later, 'phone')
  // The ids of the first start are times before this frame's `timeOrigin`, so `dropLost` treats
  // both files as left over and spares only the held one.
  await library.dropOldest([held.id])
  // The new database has no record of this photo: `file` finds it by the path made from its id and
  // type.
  expect(await (await library.file(held))?.text()).toBe(await drafted.text())
  expect(await library.file(lost)).toBeUndefined()
  expect(await library.assets('Recent')).toHaveLength(1)
  close()
})
