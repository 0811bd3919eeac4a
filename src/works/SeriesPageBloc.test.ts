import type { LocalServer } from '@server/app'
import { startTestServer } from '@server/testing'
import { beforeEach, expect, it, vi } from 'vitest'
import { LoadEvent, UpdateEvent } from '@/core/bloc/events'
import { type DataState, ResultState, TripleState } from '@/core/bloc/states'
import { UploadedImage } from '@/models/UploadedImage'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { SeriesPageBloc, type SeriesPageData } from './SeriesPageBloc'

let server: LocalServer
let bloc: SeriesPageBloc

beforeEach(async () => {
  const started = await startTestServer()
  server = started.server
  PreferencesStore.putString('HANDLEINPUTIP', started.address)
  bloc = new SeriesPageBloc()
})

const load = (spu_id: string) => bloc.add(new LoadEvent({ key: { spu_id } }))
const shown = (): SeriesPageData => (bloc.state as DataState).data

/** Cuts the line to requests of these paths. */
function lose(...paths: string[]) {
  server.interfere = ({ request }, answer) => {
    if (paths.some((path) => request.url.startsWith(path))) request.raw.socket.destroy()
    return answer()
  }
}

it('brings a series in two rounds of two requests', async () => {
  const held: (() => void)[] = []
  server.interfere = async (_, answer) => {
    await new Promise<void>((resolve) => held.push(resolve))
    return answer()
  }
  const isLoaded = load('s1007')
  for (const _ of [1, 2]) {
    await vi.waitFor(() => expect(held).toHaveLength(2))
    for (const release of held.splice(0)) release()
  }
  await isLoaded
  expect(shown()).toMatchObject({ user: { username: '100000201', fans_cnt: expect.any(String) }, isFirstOrder: false })
  expect(shown().other.map((series) => series.spu_id)).toEqual(expect.not.arrayContaining(['s1007']))
  expect(shown().images.cover[0]).toBeInstanceOf(UploadedImage)
})

it('tells a series that is gone from one that cannot be reached', async () => {
  await load('s1041')
  expect(bloc.state).toBeInstanceOf(ResultState)
  lose('/works/series/')
  await load('s1007')
  expect(bloc.state).toBeInstanceOf(TripleState)
  const before = bloc.state
  await load('s1007')
  expect(bloc.state).toBeInstanceOf(TripleState)
  expect(bloc.state).not.toBe(before)
})

it('shows a series without what belongs to it, and keeps it when it cannot be loaded anew', async () => {
  lose('/usr/', '/activity/')
  await load('s1007')
  const photographer = { username: '100000201', nickname: '林见鹿', photo_url: expect.any(String) }
  expect(shown()).toMatchObject({ user: photographer, other: [], isFirstOrder: false })
  lose('/works/series/')
  await load('s1007')
  expect(shown().detail.title).toBe('杭州西湖日系胶片写真')
})

it('shows a draft, whatever its pictures are kept as', async () => {
  const file = new File([], 'a.jpg')
  const cover_imgs = ['files/a.jpg', { img_url: 'files/b.jpg' }, 5, file, UploadedImage.of({ img_url: 'files/c.jpg' })]
  await bloc.add(new UpdateEvent({ value: { title: '草稿', cover_imgs } }))
  const { cover, desc } = shown().images
  expect(cover.map((picture) => picture.img_url)).toEqual(['files/a.jpg', 'files/b.jpg', undefined, 'files/c.jpg'])
  expect(cover[2]?.localFile).toBe(file)
  expect(desc).toEqual([])
})
