/*
 * Plays edits of an existing series through, from the opened form to the entry in the test
 * server's store. `start` prepares a series, and its `open` loads that into a named draft and
 * returns the form with a matching `save`. Changes without new photos are sent while `save` runs;
 * with new photos, the upload queue takes them over and sends them later. The tests stage refusals
 * and broken connections with `server.interfere`, then compare `kept()`, the saved title and photo
 * names, with what the form holds. Drafts with different names act as different phones.
 */
import { Refusal } from '@server/call'
import { beforeEach, expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { restoreDraft } from '@/media/restoreDraft'
import { photo, photographer, startTestQueue } from '@/media/upload/startTestQueue'
import type { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { editSeries } from '@/works/editSeries'
import { SeriesPageBloc } from '@/works/SeriesPageBloc'
import { editDraft, SeriesEditDraft } from './SeriesEditDraft'
import { noImages, SeriesPublishForm } from './SeriesPublishForm'
import { saveSeries } from './saveSeries'

const phone = vi.hoisted(() => ({ queue: undefined as UploadImageTaskManager | undefined }))
vi.mock('@/media/upload/UploadImageTaskManager', async (load) => {
  const { UploadImageTaskManager, ...others } = await load<{ UploadImageTaskManager: object }>()
  // Only the static `instance` is replaced, the rest of the class stays real. It is a getter
  // because the queue does not exist before `start`, and each test brings its own.
  Object.defineProperty(UploadImageTaskManager, 'instance', { get: () => phone.queue })
  return { ...others, UploadImageTaskManager }
})
// The test runs in Node, without a page.
vi.mock('@/ui/dialogs/LoadingDialog', () => ({ LoadingDialog: { show() {}, hide() {} } }))
// Shows nothing, but records its message, so that a test can look for the reason of a refusal in
// it.
vi.mock('@/ui/dialogs/ConfirmDialog', () => ({ ConfirmDialog: { show: vi.fn() } }))
vi.mock('@/media/upload/UploadWarningSheet', () => ({ showUploadWarning() {} }))
vi.mock('@/platform/showToast', () => ({ showToast: vi.fn() }))

const pick = (title: string) => UploadedImage.of({ pickedAsset: photo(title), name: title })
const top = () => navigator.pages.at(-1)?.name

// Several tests open a draft under the same name. Unsaved changes that one of them left would be
// laid over the series of the next.
beforeEach(() => DraftStore.forget(photographer))

/** One of the photographer's series, whose first section is full. */
async function start() {
  const { server, openApp } = await startTestQueue()
  phone.queue = openApp().queue
  AppGlobals.currentUser = UserProfile.of({ username: photographer })
  startTestPage()
  const { entries } = server.store.tables
  const series = server.relations.entriesOf(photographer).find((entry) => entry.kind === 'series')
  const [picture] = series?.kind === 'series' ? series.sections.desc : []
  if (series?.kind !== 'series' || !picture) throw new Error('No series')
  // Six copies of one picture fill the section. Each gets its own address and hash, since the
  // server stores equal photos once.
  const desc = ['1', '2', '3', '4', '5', '6'].map((name) => ({ ...picture, name, url: `files/${name}`, hash: name }))
  entries.put({ ...series, sections: { ...series.sections, desc } })
  const spu_id = series.id
  return {
    server,
    spu_id,
    // Reads the entry anew at each call. A series that was deleted gives an empty list.
    kept: () => {
      const saved = entries.get(spu_id)
      return saved?.kind === 'series' ? [saved.form.title, ...saved.sections.desc.map(({ name }) => name)] : []
    },
    /** Opens the series as its edit menu does. `thing` is the name of the draft: a second phone needs another one. */
    async open(thing = 'one phone') {
      // `save` leaves this page only when it succeeds, so `top()` tells how it went.
      navigator.push(RouteTable.editSeriesPage, { series_type: SeriesType.Edit, spu_id })
      const bloc = new SeriesPageBloc()
      await bloc.load(spu_id)
      if (!bloc.data) throw new Error('the series was not loaded')
      const draft = await restoreDraft<SeriesEditDraft>(thing, SeriesEditDraft)
      // Takes the server's present state and lays the changes stored under `thing` over it.
      // Opening the same name twice is thus a reload.
      const written = draft.open(thing, bloc.data.detail, bloc.data.images)
      return { written, save: () => saveSeries(written, SeriesType.Edit) }
    },
  }
}

it('replaces photos of a full section in two rounds, and opens no second edit while the first is being sent', async () => {
  const { server, kept, open, spu_id } = await start()
  const { written, save } = await open()
  const desc = () => written.images.value.desc
  // Picked and dropped again before saving, so it must not turn up on the server.
  const mistake = pick('a')
  written.changeImages({ desc: [...desc().slice(1), mistake] })
  // Starts from the result of the first round: 2 to 6 and a. Without a and 2, and with b and c,
  // that gives 3, 4, 5, 6, b, c, which is a full section again.
  written.changeImages({
    desc: [
      ...desc()
        .filter((image) => image !== mistake)
        .slice(1),
      pick('b'),
      pick('c'),
    ],
  })
  const [title] = kept()

  // Cuts off the form but lets the uploads pass. `save` still returns true, because the queue now
  // has the edit and tries again later.
  server.interfere = (call, take) => (call.request.method === 'PUT' ? void call.request.raw.socket.destroy() : take())
  expect(await save()).toBe(true)
  expect(top()).toBe(RouteTable.mainTabPage)
  await vi.waitFor(() => expect(phone.queue?.currentTask?.fault).toBeDefined())
  editSeries(spu_id)
  expect([top(), vi.mocked(showToast).mock.lastCall]).toEqual([RouteTable.mainTabPage, ['您当前有上传任务,请稍后再试']])
  // As long as the form has not arrived, the series keeps all its old photos: neither the uploads
  // nor the removals show yet.
  expect(kept()).toEqual([title, '1', '2', '3', '4', '5', '6'])

  server.interfere = undefined
  await phone.queue?.goOn()
  await vi.waitFor(() => expect(phone.queue?.tasks).toEqual([]))
  expect(kept()).toEqual([title, '3', '4', '5', '6', 'b', 'c'])
})

it('restores all changes when the user reopens a series whose edit was refused', async () => {
  // Node has no photo library, so an asset gives a tiny file that carries its title.
  vi.spyOn(photoLibrary, 'file').mockImplementation(async ({ title }) => new File(['1'], title))
  const { server, open, spu_id } = await start()
  // The name that the app itself uses for the draft of this series. `editSeries` and `open` have
  // to mean the same draft, or the changes would not be found again.
  const thing = editDraft(SeriesType.Edit, spu_id)
  const { written, save } = await open(thing)
  written.changeImages({ desc: [...written.images.value.desc.slice(2), pick('a')] })
  server.interfere = (call, take) => {
    // An answer that says no, unlike a broken connection: the task is marked as refused, and the
    // user has to change something.
    if (call.request.method === 'PUT') throw new Refusal(Answer.unfit, '内容不合规')
    return take()
  }
  await save()
  // The menu has closed.
  DraftStore.write(thing, undefined)
  await vi.waitFor(() => expect(phone.queue?.currentTask?.isRefused).toBe(true))
  editSeries(spu_id)
  await vi.waitFor(() => expect(top()).toBe(RouteTable.editSeriesPage))
  expect(ConfirmDialog.show).toHaveBeenCalledWith(expect.stringContaining('内容不合规'))
  expect(phone.queue?.tasks).toEqual([])
  // The stored draft was erased above, so these changes can only come from `editSeries`, which
  // took the refused task out of the queue. 1 and 2 are gone, and a is back as a photo to upload.
  const again = await open(thing)
  expect(again.written.images.value.desc.map(({ name }) => name)).toEqual(['3', '4', '5', '6', 'a'])
})

it('saves nothing after a refused deletion, and keeps the menu open with all changes', async () => {
  const { server, kept, open } = await start()
  const { written, save } = await open()
  const { packages } = written.form.value
  written.change({ title: '新的' })
  const { desc, view } = written.images.value
  // Removes photos from two sections and adds none, so nothing has to go through the upload queue.
  written.changeImages({ desc: desc.slice(3), view: view.slice(1) })
  const before = kept()
  const sent: [string, object][] = []
  let isRefused = true
  server.interfere = (call, take) => {
    if (call.request.method !== 'GET') sent.push([call.request.method, call.params])
    // Refuses the deletion in one section only, so the other one can still succeed.
    if (isRefused && call.params.key_name === 'desc') throw new Refusal(Answer.notAllowed, '暂时无法删除')
    return take()
  }
  expect(await save()).toBe(false)
  expect([top(), kept()]).toEqual([RouteTable.editSeriesPage, before])
  // No PUT follows: the form is sent only after the deletions have worked. That is why the title
  // is still the old one on the server.
  expect(sent.map(([method]) => method)).toEqual(['DELETE', 'DELETE'])
  isRefused = false
  // The same form is saved again without being filled in anew, so the refusal must have left all
  // its changes in place.
  expect(await save()).toBe(true)
  expect([top(), kept()]).toEqual([RouteTable.mainTabPage, ['新的', '4', '5', '6']])
  // The form is sent whole: a server may store it as it comes.
  const [method, form = {}] = sent.at(-1) ?? []
  expect([method, form]).toEqual(['PUT', expect.objectContaining({ title: '新的', packages })])
  // Keys keep the order in which they were added, so this checks that these three lead the form.
  expect(Object.keys(form).slice(0, 3)).toEqual(['publish_type', 'spu_id', 'category'])
})

it('restores unsaved changes after a reload, and keeps what another phone has saved since', async () => {
  vi.spyOn(photoLibrary, 'file').mockImplementation(async ({ title }) => new File(['1'], title))
  const { kept, open } = await start()
  const { written } = await open()
  written.change({ introduce: '这里写的' })
  written.changeImages({ desc: [...written.images.value.desc.slice(2), pick('a')] })
  // Nothing is stored under this name, so the other phone starts from the server's state and knows
  // nothing of the unsaved changes.
  const other = await open('another phone')
  other.written.change({ title: '那里写的' })
  other.written.changeImages({ desc: other.written.images.value.desc.slice(0, 5) })
  expect(await other.save()).toBe(true)

  const again = await open()
  expect(again.written.form.value).toMatchObject({ title: '那里写的', introduce: '这里写的' })
  // Changes are merged photo by photo. The server has 1 to 5 by now; this draft removes 1 and 2
  // and adds a, which gives 3, 4, 5, a. Restoring the whole list would bring back 6.
  expect(again.written.images.value.desc.map(({ name }) => name)).toEqual(['3', '4', '5', 'a'])
  await again.save()
  await vi.waitFor(() => expect(kept()).toEqual(['那里写的', '3', '4', '5', 'a']))
})

it('does not overwrite a newer price when a delayed upload arrives, and says when the series was deleted', async () => {
  const { server, kept, open, spu_id } = await start()
  const prices = () => {
    const saved = server.store.tables.entries.get(spu_id)
    return saved?.kind === 'series' ? saved.form.packages.map(({ basic_price }) => basic_price) : []
  }
  const here = await open()
  const there = await open('another phone')
  const [first = {}, ...others] = there.written.form.value.packages ?? []
  const before = prices()

  // The copy drops `num`, so that it counts as a new package and not as a change of the first one.
  here.written.change({ packages: [first, ...others, { ...first, num: undefined, basic_price: '9' }] })
  here.written.changeImages({ desc: [...here.written.images.value.desc.slice(1), pick('a')] })
  // Holds this edit in the queue until the other phone has saved its price.
  server.interfere = (call, take) => (call.request.method === 'PUT' ? void call.request.raw.socket.destroy() : take())
  expect(await here.save()).toBe(true)
  await vi.waitFor(() => expect(phone.queue?.currentTask?.fault).toBeDefined())
  server.interfere = undefined
  there.written.change({ packages: [{ ...first, basic_price: '999' }, ...others] })
  expect(await there.save()).toBe(true)
  await phone.queue?.goOn()
  await vi.waitFor(() => expect(kept()).toContain('a'))
  // The delayed edit adds its package at 9 but leaves the first price at 999, since it did not
  // change that one itself. Sending its older list as it was would undo the other phone's price.
  expect(prices()).toEqual(['999', ...before.slice(1), '9'])

  await ApiClient.delete('/works/up_series/', { spu_id })
  there.written.change({ title: '太晚' })
  expect(await there.save()).toBe(false)
  expect(showToast).toHaveBeenLastCalledWith('摄影服务已删除')
})

type Written = ReturnType<SeriesEditDraft['open']>

// `leave` keeps just the given range of the section, with the bounds of `slice`.
it.each<{ title: string; leave: (written: Written, ...range: [number, number?]) => void }>([
  {
    title: '风格特点',
    leave: (written, ...range) => written.changeImages({ desc: written.images.value.desc.slice(...range) }),
  },
  {
    title: '套餐设置',
    leave: (written, ...range) => written.change({ packages: written.form.value.packages?.slice(...range) }),
  },
])(
  'refuses the second of two edits that would empty 「$title」 together, and then shows the saved state',
  async ({ title, leave }) => {
    const { kept, open } = await start()
    const here = await open()
    const there = await open('another phone')
    leave(there.written, 0, 1)
    expect(await there.save()).toBe(true)
    const before = kept()
    // The other phone kept only the first item, and this one removes exactly that. Either edit
    // alone leaves something, but both together leave nothing: of the photos 1 to 6, one phone
    // keeps 1 and the other 2 to 6.
    leave(here.written, 1)
    expect(await here.save()).toBe(false)
    expect(showToast).toHaveBeenLastCalledWith(`您的摄影服务「${title}」不完整,请修改后再发布`)
    expect(kept()).toEqual(before)
    const { form, images } = (await open()).written
    // The reopened draft lays its own removal over the saved state, so the section in question is
    // empty and the user sees what has to be filled.
    expect([form.value.packages, images.value.desc]).toContainEqual([])
  },
)

it('sends the whole form of a series, also when the server has left out what is empty', () => {
  // The form is built from a title alone. The request has to name the empty fields as well, with
  // an empty list or text, because the form is sent whole.
  const { request } = SeriesPublishForm.edit({ title: '西湖晨雾' }, noImages, () => {})
  expect(request).toMatchObject({ title: '西湖晨雾', others: [], can_not_reserve_days: [], stylistic: '' })
})
