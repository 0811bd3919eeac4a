import { expect, it } from 'vitest'
import { eventually } from './eventually'
import { photo, photographer, reopenDatabase, startTestQueue } from './startTestQueue'
import { QVUploadImageTaskUploadState as State, QVUploadImageTaskType as Type } from './UploadImageTask'

type Started = Awaited<ReturnType<typeof startTestQueue>>

const names = ['a', 'b', 'c']

async function workOf({ visitor }: Started) {
  const { data: works_id } = await visitor.get('/works/get_worksid/')
  const task = { taskType: Type.uploadOpus, keepOriginal: false, sourceItems: names.map(photo) } as const
  return { works_id, task: { ...task, finishParams: { works_id, title: '五月的风' } } }
}

const publishedNames = ({ server }: Started, works_id: string) => {
  const entry = server.store.tables.entries.get(works_id)
  return entry?.kind === 'work' ? entry.pictures.map((picture) => picture.name) : undefined
}

const photoPath = '/works/works_imgs/'
const closingPath = '/works/up_works/'

it.each([
  ['before the server has it', photoPath],
  ['before the answer', photoPath],
  ['before the answer is stored', photoPath],
  ['before the server has it', closingPath],
  ['before the answer', closingPath],
  ['before the answer is stored', closingPath],
])('arrives once and in order when the app dies %s, at %s', async (moment, path) => {
  const started = await startTestQueue()
  const { server, openApp } = started
  const { works_id, task } = await workOf(started)
  const first = openApp()
  const died = new Promise<void>((resolve) => {
    server.interfere = async (call, answer) => {
      // The second photo, or the closing request.
      const isMoment = call.request.url === path && (path === closingPath || first.told(State.success).length === 1)
      if (!isMoment) return answer()
      server.interfere = undefined
      const result = moment === 'before the server has it' ? undefined : await answer()
      first.kill()
      if (moment !== 'before the answer is stored') call.request.raw.socket.destroy()
      resolve()
      return result
    }
  })
  expect(await first.queue.addTask(task)).toBe(true)
  await died
  await eventually(() => expect(first.queue.tasks).toEqual([]))

  reopenDatabase()
  const second = openApp()
  await second.queue.goOn()
  await eventually(() => expect(second.told(State.finish)).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
})

it('sends the same bytes again when only the answer was lost', async () => {
  const started = await startTestQueue()
  const { server, openApp } = started
  const { works_id, task } = await workOf(started)
  let lost = 0
  server.interfere = async (call, answer) => {
    const result = await answer()
    // Once for each request.
    if (lost++ % 2 === 0) call.request.raw.socket.destroy()
    return result
  }
  const { queue, told } = openApp()
  await queue.addTask(task)
  task.finishParams.title = 'written after the form was sent'
  await eventually(() => expect(told(State.finish)).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
  expect(server.store.tables.entries.get(works_id)).toMatchObject({ title: '五月的风' })
  expect(told(State.error)).toEqual([])
})

it('drops a task on its way, and what the server still answers to it', async () => {
  const started = await startTestQueue()
  const { server, openApp } = started
  const { task } = await workOf(started)
  const order = server.store.tables.orders
    .all()
    .find(({ status, photographer: owner }) => status === '10' && owner === photographer)
  const { queue, events, told } = openApp()
  let answerLate = () => {}
  const removed = new Promise<void>((resolve) => {
    answerLate = resolve
  })
  server.interfere = async (call, answer) => {
    const result = await answer()
    if (call.request.url === photoPath) await removed
    return result
  }
  // A hasty finger.
  const taps = [1, 2, 3].map(() => queue.addTask(task))
  expect(await Promise.all(taps)).toEqual([true, false, false])
  const refined = { taskType: Type.uploadTruing, keepOriginal: false, finishParams: order?.id ?? '' } as const
  await queue.addTask({ ...refined, sourceItems: [photo('r')] })
  expect(await queue.addTask(task)).toBe(false)
  await eventually(() => expect(queue.currentTask?.nextStep?.copy).toBeDefined())
  await queue.removeTask(Type.uploadOpus)
  answerLate()

  await eventually(() => expect(told(State.finish)).toHaveLength(1))
  const ofWork = events.filter((event) => event.taskType === Type.uploadOpus).map((event) => event.uploadState)
  expect(ofWork.at(-1)).toBe(State.delete)
  expect(ofWork).not.toContain(State.success)
  expect(server.store.tables.orders.get(order?.id ?? '')?.status).toBe('11')
})

it('waits for a person after a refusal, and for the line when that is lost', async () => {
  const started = await startTestQueue()
  const { server, phone, openApp } = started
  const { works_id, task } = await workOf(started)
  const { queue, told } = openApp()
  phone.broken.add('b')
  await queue.addTask(task)
  await eventually(() =>
    expect(told(State.error)).toMatchObject([{ index: 1, doneCount: 1, message: '照片“b”无法读取' }]),
  )

  phone.broken.clear()
  await queue.goOn()
  expect(queue.currentTask?.fault).toBe('refused')
  server.interfere = (call) => void call.request.raw.socket.destroy()
  await queue.resume(Type.uploadOpus)
  await eventually(() => expect(told(State.error)).toHaveLength(2))

  server.interfere = undefined
  await queue.goOn()
  await eventually(() => expect(told(State.finish)).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
})

it('keeps a task for its account when the session ends by itself', async () => {
  const started = await startTestQueue()
  const { visitor, phone, openApp } = started
  const { works_id, task } = await workOf(started)
  const { queue, told } = openApp()
  await visitor.post('/usr/logout/')
  await queue.addTask(task)
  await eventually(() => expect(queue.tasks).toEqual([]))

  await phone.login('100000202')
  await queue.goOn()
  expect(queue.tasks).toEqual([])

  await visitor.post('/usr/logout/')
  await phone.login(photographer)
  await queue.goOn()
  await eventually(() => expect(told(State.finish)).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
  expect(told(State.error)).toEqual([])
})

it('forgets what a person who signs out has not sent', async () => {
  const started = await startTestQueue()
  const { server, visitor, phone, openApp } = started
  const { works_id, task } = await workOf(started)
  server.interfere = (call) => void call.request.raw.socket.destroy()
  const { queue } = openApp()
  await queue.addTask(task)
  server.interfere = undefined
  await visitor.post('/usr/logout/')
  phone.account = undefined
  await queue.clear(photographer)

  await phone.login(photographer)
  await queue.goOn()
  expect(queue.tasks).toEqual([])
  expect(publishedNames(started, works_id)).toBeUndefined()
})
