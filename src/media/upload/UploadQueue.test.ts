import { expect, it } from 'vitest'
import { UploadedImage } from '@/models/UploadedImage'
import { eventually } from './eventually'
import { photo, photographer, startTestQueue } from './startTestQueue'
import { QVUploadImageTaskUploadState as State, QVUploadImageTaskType as Type } from './UploadImageTask'

const pick = (title: string) => UploadedImage.of({ pickedAsset: photo(title) })

it('lets later sections pass a failed photo, tries it once more, and goes on when it is taken back', async () => {
  const { server, visitor, phone, openApp } = await startTestQueue('drafts')
  const { spu_id } = (await visitor.get('/works/drafts_series_img/')) as unknown as { spu_id: string }
  const { queue, told } = openApp()
  const add = (key_name: string, sourceItems: UploadedImage[]) =>
    queue.addTask({
      taskType: Type.publishSeries,
      keepOriginal: false,
      finishParams: { key_name, spu_id },
      sourceItems,
    })
  const sentNames = () =>
    server.store.tables.drafts.get(spu_id)?.pictures.map(({ section, name }) => `${section} ${name}`)

  phone.broken.add('b')
  const [first, broken, last] = [pick('a'), pick('b'), pick('c')]
  await add('desc', [first, broken, last])
  await add('view', [pick('d')])
  await eventually(() => expect(told(State.error)).toHaveLength(2))
  expect(told(State.finish)).toHaveLength(1)
  expect(sentNames()).toEqual(['desc a', 'view d'])
  expect(first.img_url).toBe(server.store.tables.drafts.get(spu_id)?.pictures[0]?.url)

  await queue.takeBack(broken)
  await eventually(() => expect(queue.tasks).toEqual([]))
  expect(sentNames()).toEqual(['desc a', 'view d', 'desc c'])
  expect(broken.img_url).toBeUndefined()
  expect(server.store.tables.drafts.get(spu_id)?.owner).toBe(photographer)
})

it('waits for the address of a photo that is on its way, so that the server can delete it', async () => {
  const { server, visitor, openApp } = await startTestQueue('drafts')
  const { spu_id } = (await visitor.get('/works/drafts_series_img/')) as unknown as { spu_id: string }
  const { queue } = openApp()
  let answer = () => {}
  const arrived = new Promise<void>((resolve) => {
    server.interfere = async (_, take) => {
      const result = await take()
      resolve()
      await new Promise<void>((go) => {
        answer = go
      })
      return result
    }
  })
  const [leaving, waiting] = [pick('a'), pick('b')]
  const section = { key_name: 'desc', spu_id }
  const task = { taskType: Type.publishSeries, keepOriginal: false, finishParams: section } as const
  await queue.addTask({ ...task, sourceItems: [leaving, waiting] })
  await arrived
  const taken = queue.takeBack(leaving)
  await queue.takeBack(waiting)
  answer()
  await taken
  const { pictures } = server.store.tables.drafts.get(spu_id) ?? { pictures: [] }
  expect(pictures.map(({ url }) => url)).toEqual([leaving.img_url])
})
