/*
 * Runs the photos of a new series against a test server and an upload queue that can be killed and
 * opened again. The tests change photos through `add` and `remove`, then compare `shown()`, the
 * names in the form, with `kept()`, the names in the server's draft. They stage delays and
 * failures by setting `server.interfere`, which gets a call and the function `take` that lets it
 * through. Uploads go on in the background, so `vi.waitFor` waits for the queue or the server
 * before the results are compared.
 */
import { Envelope } from '@server/call'
import { beforeEach, expect, it, vi } from 'vitest'
import { photo, photographer, reopenDatabase, startTestQueue } from '@/media/upload/startTestQueue'
import type { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { DraftStore } from '@/storage/DraftStore'
import { draftPictures } from './draftPictures'
import { noImages, pickedPhotosDraft, SeriesPublishForm } from './SeriesPublishForm'

/**
 * Vitest moves `vi.mock` above the imports, so the state that its factory refers to has to be
 * hoisted, too.
 */
const phone = vi.hoisted(() => ({
  queue: undefined as UploadImageTaskManager | undefined,
  /** The original file name behind an address, which the server does not send. */
  nameAt: (_address?: string): string | undefined => undefined,
}))
vi.mock('@/media/upload/UploadImageTaskManager', async (load) => ({
  ...(await load<object>()),
  // A getter, because `reload` puts another queue into `phone`. A plain value would stay what it
  // was when the module was loaded: undefined.
  get UploadQueue() {
    return phone.queue
  },
}))

/**
 * Two picks with the same title are different objects, but the tests count on them being the same
 * photo: `draftPictures` compares asset ids.
 */
const pick = (title: string) => UploadedImage.of({ pickedAsset: photo(title), name: title })
/**
 * Looks the form up at every use, since it depends on the signed-in user. A reference that is held
 * can belong to a former account.
 */
const written = () => SeriesPublishForm.of(SeriesType.Publish)
/**
 * A photo that was loaded from the server is named by its address. One that still waits has no
 * address, so its own name is taken.
 */
const shown = () => written().images.value.view.map(({ name, img_url }) => phone.nameAt(img_url) ?? name)
/**
 * `change` wants the complete new list of the section, not a difference. So this passes what the
 * form shows plus the new photos, and `remove` passes it without one.
 */
const add = (...images: UploadedImage[]) => draftPictures().change('view', [...written().images.value.view, ...images])
const remove = (image: UploadedImage | undefined) =>
  draftPictures().change(
    'view',
    written().images.value.view.filter((other) => other !== image),
  )

beforeEach(() => SeriesPublishForm.resetForm())

async function start() {
  const { server, visitor, phone: account, openApp } = await startTestQueue('drafts')
  const signIn = async (username: string) => {
    await account.login(username)
    AppGlobals.currentUser = UserProfile.of({ username })
    await phone.queue?.goOn()
  }
  let app = openApp()
  phone.queue = app.queue
  phone.nameAt = (address) =>
    server.store.tables.drafts
      .all()
      .flatMap(({ pictures }) => pictures)
      .find(({ url }) => url === address)?.name
  await signIn(photographer)
  return {
    server,
    visitor,
    signIn,
    // Before the series has an id, the lookup with '' finds no draft and the list is empty.
    kept: () =>
      server.store.tables.drafts.get(written().form.value.spu_id ?? '')?.pictures.map(({ name }) => name) ?? [],
    /** Restarts the app: form and queue are read from storage when needed. `written()` without a user removes the form from memory. */
    async reload() {
      // The order counts: the old queue stops before the database is reopened, and the user comes
      // back last. Otherwise the form in memory would be used again, and nothing would be read
      // from storage.
      app.kill()
      reopenDatabase()
      AppGlobals.currentUser = undefined
      written()
      app = openApp()
      phone.queue = app.queue
      AppGlobals.currentUser = UserProfile.of({ username: photographer })
    },
  }
}

it('shows each photo once after a reload, whether it was uploaded or still waits', async () => {
  const { server, kept, reload } = await start()
  written().change({ title: '西湖晨雾' })
  let isLineCut = false
  // Lets the first upload through and cuts the connection of all later ones. So a is on the server
  // while b and c stay in the queue.
  server.interfere = async (call, take) => {
    if (call.request.method !== 'POST' || !call.request.url.includes('series_img')) return take()
    if (isLineCut) return void call.request.raw.socket.destroy()
    isLineCut = true
    return take()
  }
  await add(pick('a'), pick('b'), pick('c'))
  expect(shown()).toEqual(['a', 'b', 'c'])
  await vi.waitFor(() => expect(kept()).toEqual(['a']))

  // The app is closed before the draft knows that the queue has them.
  DraftStore.write(pickedPhotosDraft, { view: [photo('b'), photo('c')] })
  await reload()
  expect(written().form.value.title).toBe('西湖晨雾')
  // `load` finds the asset ids of b and c in the queue and drops them from the picked photos.
  // Without that, both would be shown and sent twice.
  await draftPictures().load()
  expect(shown()).toEqual(['a', 'b', 'c'])
  server.interfere = undefined
  await phone.queue?.goOn()
  await vi.waitFor(() => expect(kept()).toEqual(['a', 'b', 'c']))
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  expect(shown()).toEqual(['a', 'b', 'c'])
})

it.each(['before it leaves', 'on its way', 'when it has arrived'])('deletes a photo %s', async (moment) => {
  const { server, kept } = await start()
  const [first, second] = [pick('a'), pick('b')]
  let answer = () => {}
  const hasAnswer = new Promise<void>((resolve) => {
    answer = resolve
  })
  if (moment !== 'when it has arrived') {
    server.interfere = async (call, take) => {
      const result = await take()
      // The server has stored the photo by now, but the phone does not know it yet. This is the
      // state 'on its way'.
      if (call.request.method === 'POST') await hasAnswer
      return result
    }
  }
  await add(first, second)
  await vi.waitFor(() => expect(kept()).toContain('a'))
  // The address of the second photo is there once its upload has been answered.
  if (moment === 'when it has arrived') await vi.waitFor(() => expect(second.img_url).toBeDefined())
  // While the answer for a is held back, b has not left yet and a is on its way. With both
  // uploaded, a is deleted like any photo on the server.
  const [deleted, left] = moment === 'before it leaves' ? [second, 'a'] : [first, 'b']
  await remove(deleted)
  expect(shown()).toEqual([left])
  // The answer comes after `remove` has ended, so a deletion must not wait for it. The late answer
  // must not bring the photo back either.
  answer()
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  expect([kept(), shown()]).toEqual([[left], [left]])
})

it('shows a photo again if its deletion has failed, and uploads equal photos once', async () => {
  const { server, kept, reload } = await start()
  const image = pick('a')
  await add(image, pick('b'))
  await add(pick('a'))
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  expect([kept(), shown()]).toEqual([
    ['a', 'b'],
    ['a', 'b'],
  ])
  // Only deletions lose their connection. The photo is hidden while its deletion runs, and appears
  // again at its old place when that fails.
  server.interfere = (call, take) =>
    call.request.method === 'DELETE' ? void call.request.raw.socket.destroy() : take()
  await remove(image)
  expect(shown()).toEqual(['a', 'b'])
  server.interfere = undefined

  // Deleted by mistake, and picked again at once.
  await Promise.all([remove(image), add(pick('a'))])
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  await reload()
  await draftPictures().load()
  // The deletion hides the old photo at once, so the new pick does not count as present already.
  // `load` waits for the deletion before it queues the pick, which therefore ends up behind b.
  expect([kept(), shown()]).toEqual([
    ['b', 'a'],
    ['b', 'a'],
  ])
})

it('shows photos if the server sends only their addresses', async () => {
  const { server, kept, reload } = await start()
  await add(pick('a'), pick('b'))
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  // Turns each list of records into a list of plain addresses: `[{ img_url: 'x' }]` becomes
  // `['x']`. Uploads and deletions are answered as usual.
  server.interfere = async (call, take) => {
    const answer = await take()
    if (!(answer instanceof Envelope) || call.request.method !== 'GET') return answer
    const lists = Object.entries(Object(answer.keys.data) as Record<string, { img_url: string }[]>)
    const data = Object.fromEntries(lists.map(([name, list]) => [name, list.map(({ img_url }) => img_url)]))
    return new Envelope({ ...answer.keys, data })
  }
  await reload()
  await draftPictures().load()
  expect(shown()).toEqual(['a', 'b'])
  // The photo is taken from the form, as the objects picked before the reload are no longer in it.
  await remove(written().images.value.view[0])
  expect([kept(), shown()]).toEqual([['b'], ['b']])
})

it('keeps photos that were picked while the series could get no id, also after a reload, and sends them once', async () => {
  const { server, kept, reload } = await start()
  // Without any answer the series gets no id, so the photos cannot enter the queue and are stored
  // with the draft instead.
  server.interfere = (call) => void call.request.raw.socket.destroy()
  expect(await draftPictures().load()).toBe(false)
  await add(pick('a'))
  await add(pick('b'))
  expect(shown()).toEqual(['a', 'b'])
  await reload()
  expect(await draftPictures().load()).toBe(false)
  expect(shown()).toEqual(['a', 'b'])
  server.interfere = undefined
  await Promise.all([draftPictures().load(), add(pick('a'), pick('c'))])
  // Both calls share one request for the id, and the second a is skipped by its asset id. Draft
  // and queue are compared together, because the server can have c before the queue has finished
  // with it.
  await vi.waitFor(() => expect([kept(), phone.queue?.tasks]).toEqual([['a', 'b', 'c'], []]))
  expect(shown()).toEqual(['a', 'b', 'c'])
  expect(DraftStore.read(pickedPhotosDraft)).toBeUndefined()
})

it('sends no photo for a series that was given up before it got its id', async () => {
  const { server } = await start()
  let answer = () => {}
  server.interfere = async (_call, take) => {
    await new Promise<void>((resolve) => {
      answer = resolve
    })
    return take()
  }
  // Not awaited: `add` ends only after the held request for the id has been answered.
  const adding = add(pick('a'))
  await vi.waitFor(() => expect(shown()).toEqual(['a']))
  SeriesPublishForm.resetForm()
  server.interfere = undefined
  await vi.waitFor(() => answer())
  await adding
  expect([phone.queue?.tasks, shown()]).toEqual([[], []])
})

it('does not upload a photo that was deleted while the series still had no id', async () => {
  const { server, kept } = await start()
  const [deleted, left] = [pick('a'), pick('b')]
  // The first call asks for the id. The photo is deleted before that is answered, so `sendPicked`
  // no longer finds it among the picked ones.
  server.interfere = async (_call, take) => {
    server.interfere = undefined
    await remove(deleted)
    return take()
  }
  await add(deleted, left)
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  expect([kept(), shown()]).toEqual([['b'], ['b']])
})

it('is ready to publish only when deletions have ended, and takes new photos after one that has failed', async () => {
  const { kept } = await start()
  const images = ['a', 'b', 'c'].map(pick)
  await add(...images)
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  // Not awaited on purpose: `load` itself has to wait for the deletion, so the server's list is
  // right as soon as it returns.
  remove(images[0])
  await draftPictures().load()
  expect(kept()).toEqual(['b', 'c'])

  vi.spyOn(phone.queue as UploadImageTaskManager, 'takeBack').mockRejectedValueOnce(new Error('The disk is full'))
  await Promise.allSettled([remove(images[1])])
  // Each later `load` awaits the earlier deletions. If the failure stayed in that promise, d would
  // not reach the queue.
  await add(pick('d'))
  await vi.waitFor(() => expect(kept()).toContain('d'))
})

it('keeps the draft apart from an existing series, another account and a second phone', async () => {
  const { server, visitor, signIn, kept, reload } = await start()
  await add(pick('a'))
  await vi.waitFor(() => expect(kept()).toEqual(['a']))
  const own = written()
  own.change({ title: '新的' })
  // An existing series has a form of its own, so its title must not get into the draft.
  SeriesPublishForm.edit({ title: '旧的' }, noImages, () => {}).change({ title: '改过的' })
  expect(written().form.value.title).toBe('新的')

  await signIn('100000202')
  written().change({ title: '别人的' })
  // A late answer for the former account.
  own.change({ title: '晚到的' })
  await draftPictures().load()
  expect([written().form.value.title, shown()]).toEqual(['别人的', []])

  await signIn(photographer)
  await visitor.get('/works/up_series')
  await reload()
  await draftPictures().load()
  expect([written().form.value.title, shown()]).toEqual(['新的', ['a']])

  // Noted before the reset, since the new form has another id. The next `load` can name the former
  // series in its request, and the server must have dropped that draft afterwards.
  const former = written().form.value.spu_id ?? ''
  SeriesPublishForm.resetForm()
  await draftPictures().load()
  expect([written().form.value.title, shown()]).toEqual(['', []])
  expect(server.store.tables.drafts.has(former)).toBe(false)
})
