/*
 * Runs the queue for pictures of a new series against a test server, from adding tasks to what
 * ends up in the server's draft. Each test gets a draft id from the server first, as the tasks
 * name it in `finishParams`. The tests then disturb the sending with a broken photo, a withheld
 * answer or a cut connection, and compare the remaining tasks with the stored pictures.
 */
import { expect, it, vi } from 'vitest'
import { UploadedImage } from '@/models/UploadedImage'
import { photo, photographer, reopenDatabase, startTestQueue } from './startTestQueue'

/**
 * `takeBack` finds a picture by identity, not by title, so a test must keep the object it added.
 */
const pick = (title: string) => UploadedImage.of({ pickedAsset: photo(title) })

it('sends later sections before a failed photo, retries that once, and goes on when the user removes it', async () => {
  const { server, visitor, phone, openApp } = await startTestQueue('drafts')
  const { spu_id } = (await visitor.get('/works/drafts_series_img/')) as unknown as { spu_id: string }
  const { queue, told } = openApp()
  const add = (key_name: string, sourceItems: UploadedImage[]) =>
    queue.addTask({
      taskType: 'publishSeries',
      finishParams: { key_name, spu_id },
      sourceItems,
    })
  const sentNames = () =>
    server.store.tables.drafts.get(spu_id)?.pictures.map(({ section, name }) => `${section} ${name}`)

  phone.broken.add('b')
  const [first, broken, last] = [pick('a'), pick('b'), pick('c')]
  await add('desc', [first, broken, last])
  await add('view', [pick('d')])
  // Photo b fails and its task gets a fault, so the `view` task goes next. When that finishes,
  // nothing else is open and the failed task is retried: b fails again, which makes two errors and
  // one finish.
  await vi.waitFor(() => expect(told('error')).toHaveLength(2))
  expect(told('finish')).toHaveLength(1)
  // Photo c is missing because the steps of a task go in order, and b is still open before it.
  expect(sentNames()).toEqual(['desc a', 'view d'])
  expect(first.img_url).toBe(server.store.tables.drafts.get(spu_id)?.pictures[0]?.url)

  // Removing the failed step also clears the fault of its task, so c follows without `resume`.
  await queue.takeBack(broken)
  await vi.waitFor(() => expect(queue.tasks).toEqual([]))
  expect(sentNames()).toEqual(['desc a', 'view d', 'desc c'])
  expect(broken.img_url).toBeUndefined()
  expect(server.store.tables.drafts.get(spu_id)?.owner).toBe(photographer)
})

it.each(['stays open', 'closes before the answer'])(
  'deletes a photo on the server that the user removed while it was sent, when the app %s',
  async (event) => {
    const { server, visitor, openApp } = await startTestQueue('drafts')
    const { spu_id } = (await visitor.get('/works/drafts_series_img/')) as unknown as { spu_id: string }
    const first = openApp()
    let answer = () => {}
    const arrived = new Promise<void>((resolve) => {
      server.interfere = async (_, take) => {
        // Only the first request is held; later ones, such as the deletion, must pass.
        server.interfere = undefined
        // The server takes the photo before `arrived` resolves, so it has the photo while the app
        // still waits for the answer.
        const result = await take()
        resolve()
        await new Promise<void>((go) => {
          answer = go
        })
        return result
      }
    })
    const [leaving, waiting, wanted] = [pick('a'), pick('b'), pick('c')]
    const task = { taskType: 'publishSeries', finishParams: { key_name: 'desc', spu_id } } as const
    await first.queue.addTask({ ...task, sourceItems: [leaving, waiting, wanted] })
    await arrived
    // This photo may have reached the server, so its step stays in the queue to delete it there.
    // The next one was never sent, and its step is simply removed.
    await first.queue.takeBack(leaving)
    await first.queue.takeBack(waiting)
    expect(first.queue.tasks[0]?.sourceItems).toEqual([wanted])

    let { queue } = first
    if (event !== 'stays open') {
      first.kill()
      reopenDatabase()
      queue = openApp().queue
      await queue.goOn()
    }
    answer()
    await vi.waitFor(() => expect(queue.tasks).toEqual([]))
    expect(server.store.tables.drafts.get(spu_id)?.pictures.map(({ name }) => name)).toEqual(['c'])
    // With an address, the page would delete the photo on the server, too.
    expect(leaving.img_url).toBeUndefined()
  },
)

it('drops the uploads of an abandoned draft', async () => {
  const { server, visitor, openApp } = await startTestQueue('drafts')
  const { spu_id } = (await visitor.get('/works/drafts_series_img/')) as unknown as { spu_id: string }
  const { queue, events } = openApp()
  // Without an answer the step stays open, so the task is still there for `clear`.
  server.interfere = (call) => void call.request.raw.socket.destroy()
  await queue.addTask({
    taskType: 'publishSeries',
    finishParams: { key_name: 'desc', spu_id },
    sourceItems: [pick('a')],
  })
  await queue.clear(photographer)
  // The empty event makes the progress strip disappear.
  expect(events.at(-1)).toEqual({})
  // A second queue reads the stored rows, which shows that the task is gone from the database and
  // not just from memory.
  const later = openApp().queue
  await later.goOn()
  expect([queue.tasks, later.tasks]).toEqual([[], []])
})
