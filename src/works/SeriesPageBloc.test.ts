/*
 * Runs the bloc of the series page against a local test server, whose answers the tests delay, cut
 * off or replace. The tests cover the order in which parts of the page arrive, what survives
 * failed requests, and which answer wins when loads overlap. Each test gets its own server and
 * bloc from `beforeEach`, while one test also puts a mock on the prototype of `CenterApi`.
 */
import type { LocalServer } from '@server/LocalServer'
import { startTestServer } from '@server/testing'
import { beforeEach, expect, it, vi } from 'vitest'
import { ResultState, TripleState } from '@/core/bloc/states'
import { UploadedImage } from '@/models/UploadedImage'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { CenterApi } from './CenterApi'
import { SeriesPageBloc } from './SeriesPageBloc'

let server: LocalServer
let bloc: SeriesPageBloc

beforeEach(async () => {
  const started = await startTestServer()
  server = started.server
  PreferencesStore.putString('HANDLEINPUTIP', started.address)
  bloc = new SeriesPageBloc()
})

const load = (spu_id: string) => bloc.load(spu_id)

/** Breaks the connection for requests of these paths. */
function lose(...paths: string[]) {
  // Destroying the socket makes the client see a lost connection rather than an error answer.
  // Assigning `interfere` replaces an earlier handler, so only the paths of the latest call are
  // lost.
  server.interfere = ({ request }, answer) => {
    if (paths.some((path) => request.url.startsWith(path))) request.raw.socket.destroy()
    return answer()
  }
}

it('shows a series before the rest of its page, which comes in a second round of requests', async () => {
  const held: (() => void)[] = []
  server.interfere = async (_, answer) => {
    await new Promise<void>((resolve) => held.push(resolve))
    return answer()
  }
  // Not awaited yet, because the load can't finish while the server holds its requests.
  const isLoaded = load('s1007')
  // Waits until exactly two requests are held, then lets them go. `splice(0)` also empties the
  // list, so the next call counts from zero. The first round is the first-order check and the
  // series detail, the second the photographer's profile and the other series.
  const answerTwo = async () => {
    await vi.waitFor(() => expect(held).toHaveLength(2))
    for (const release of held.splice(0)) release()
  }
  await answerTwo()
  await isLoaded
  expect(bloc.data).toMatchObject({ detail: { spu_id: 's1007' }, user: { nickname: '林见鹿' }, other: [] })
  await answerTwo()
  await expect.poll(() => bloc.data?.other.length).toBeGreaterThan(0)
  expect(bloc.data).toMatchObject({
    user: { username: '100000201', fans_cnt: expect.any(String) },
    isFirstOrder: false,
  })
  expect(bloc.data?.other.map((series) => series.spu_id)).toEqual(expect.not.arrayContaining(['s1007']))
  expect(bloc.data?.images.cover[0]).toBeInstanceOf(UploadedImage)
})

it('tells a deleted series from a failed load', async () => {
  await load('s1041')
  expect(bloc.state).toBeInstanceOf(ResultState)
  lose('/works/series/')
  await load('s1007')
  expect(bloc.state).toBeInstanceOf(TripleState)
  // Both failures have the same type, so only the identity of the state object tells the second
  // from the first.
  const before = bloc.state
  await load('s1007')
  expect(bloc.state).toBeInstanceOf(TripleState)
  expect(bloc.state).not.toBe(before)
})

it('shows a series though the requests besides it fail, and keeps it after a failed reload', async () => {
  lose('/usr/', '/activity/')
  await load('s1007')
  // With the profile request lost, these fields come from the series record itself, where the
  // username is `camerist_id`.
  const photographer = { username: '100000201', nickname: '林见鹿', photo_url: expect.any(String) }
  expect(bloc.data).toMatchObject({ user: photographer, other: [] })
  expect(bloc.data?.isFirstOrder).toBeUndefined()
  // So does the photographer's list of series.
  expect(await new CenterApi().fetchOtherSeries({ camerist_id: '100000201' })).toBeUndefined()
  // This lifts the loss of the other two paths and breaks only the detail request, so the title
  // checked below must stem from the first load.
  lose('/works/series/')
  await load('s1007')
  expect(bloc.data?.detail.title).toBe('杭州西湖日系胶片写真')
})

it.each([
  { newer: 'an answer', value: false, shown: false },
  { newer: 'no answer', value: undefined, shown: true },
])('shows, after a newer load with $newer, what an older one brings late', async ({ value, shown }) => {
  // A placeholder until the promise below hands over its resolver, which lets the test answer the
  // first load after the second has finished.
  let answerLate = (_: boolean) => {}
  const late = new Promise<boolean>((resolve) => {
    answerLate = resolve
  })
  // The first load gets the pending promise, the second the value of the case. With false, load 2
  // is recorded as the source and the late true of load 1 is dropped. With undefined nothing is
  // recorded, so the late true is taken.
  vi.spyOn(CenterApi.prototype, 'checkFirstOrder').mockReturnValueOnce(late).mockResolvedValueOnce(value)
  await load('s1007')
  await load('s1007')
  answerLate(true)
  await late
  expect(bloc.data?.isFirstOrder).toBe(shown)
})

it('shows a draft with pictures in all their forms', () => {
  const file = new File([], 'a.jpg')
  // Five entries give four pictures: the number 5 can't be decoded and is left out. The file
  // therefore ends up at index 2, with a `localFile` and no `img_url`.
  const cover_imgs = ['files/a.jpg', { img_url: 'files/b.jpg' }, 5, file, UploadedImage.of({ img_url: 'files/c.jpg' })]
  bloc.showDraft({ title: '草稿', cover_imgs })
  const { cover = [], desc } = bloc.data?.images ?? {}
  expect(cover.map((picture) => picture.img_url)).toEqual(['files/a.jpg', 'files/b.jpg', undefined, 'files/c.jpg'])
  expect(cover[2]?.localFile).toBe(file)
  expect(desc).toEqual([])
})
