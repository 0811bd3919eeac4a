/*
 * Runs the upload queue end to end against a test server and checks what the server has stored at
 * the end, not just what the queue reports. A test gets its server, phone and visitor from
 * `startTestQueue`, opens an app on them and adds a task. It then waits for events through `told`,
 * because sending goes on after `addTask` has resolved. `server.interfere` stands between a
 * request and its handling: calling the function it receives lets the server act, and destroying
 * the socket loses the answer. A restart is played by `kill`, `reopenDatabase` and a second
 * `openApp`, in that order, so that the second app can know of a task only from what was stored.
 */
import { Refusal } from '@server/call'
import { expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import type { UploadedImage } from '@/models/UploadedImage'
import { appFiles } from '@/platform/files'
import { photo, photographer, reopenDatabase, startTestQueue } from './startTestQueue'
import type { UploadImageTask } from './UploadImageTask'
import { UploadTaskStore } from './UploadTaskStore'

type Started = Awaited<ReturnType<typeof startTestQueue>>

/**
 * The order matters: "b" is the second file, with index 1, and the checks expect the server to
 * list the names in this order.
 */
const names = ['a', 'b', 'c']

/**
 * The id has to come from the server first, because it goes both into the form fields of the
 * photos and into the closing request.
 */
async function workOf({ visitor }: Started) {
  const { data: works_id } = await visitor.get('/works/get_worksid/')
  const task = { taskType: 'uploadOpus', sourceItems: names.map(photo) } as const
  return { works_id, task: { ...task, finishParams: { works_id, title: '五月的风' } } }
}

/**
 * Undefined means that no work was published under the id, which differs from a work with an empty
 * list of pictures.
 */
const publishedNames = ({ server }: Started, works_id: string) => {
  const entry = server.store.tables.entries.get(works_id)
  return entry?.kind === 'work' ? entry.pictures.map((picture) => picture.name) : undefined
}

/**
 * Keeps one entry for each task, in queue order, and undefined for a task without a fault. An
 * unreadable photo "b" gives “b”无法读取, skip.
 */
const openFaults = (tasks: readonly UploadImageTask[]) =>
  tasks.map(({ fault }) => fault && `${fault.reason}${fault.canSkip ? ', skip' : ''}`)

/**
 * Both routes must equal those of `uploadOpus` in `uploadKinds`. Otherwise the hooks that compare
 * URLs would let the requests pass, and the tests would wait for a moment that does not come.
 */
const photoPath = '/works/works_imgs/'
const closingPath = '/works/up_works/'

it.each([
  ['before the server has it', photoPath],
  ['before the answer', photoPath],
  ['before the answer is stored', photoPath],
  ['before the server has it', closingPath],
  ['before the answer', closingPath],
  ['before the answer is stored', closingPath],
])('publishes a work once, with its photos in order, when the app is killed %s, at %s', async (moment, path) => {
  const started = await startTestQueue()
  const { server, openApp } = started
  const { works_id, task } = await workOf(started)
  const first = openApp()
  const died = new Promise<void>((resolve) => {
    // One success so far means that "a" is done and this call carries "b". The closing request
    // needs no such count.
    server.interfere = async (call, answer) => {
      // The second photo, or the closing request.
      const isMoment = call.request.url === path && (path === closingPath || first.told('success').length === 1)
      if (!isMoment) return answer()
      // Taken off before the answer is awaited, so that the interruption happens once and the
      // second app reaches the server undisturbed.
      server.interfere = undefined
      const result = moment === 'before the server has it' ? undefined : await answer()
      // The app is killed before the connection is cut, so that the failure does not reach a queue
      // that is still working. In the last case the socket stays open: the answer goes out, but to
      // an app that is already gone.
      first.kill()
      if (moment !== 'before the answer is stored') call.request.raw.socket.destroy()
      resolve()
      return result
    }
  })
  expect(await first.queue.addTask(task)).toBe('startUpload')
  await died
  // The killed queue must have let go of its tasks before the database is opened again. Their rows
  // remain, and the second app finishes from them.
  await vi.waitFor(() => expect(first.queue.tasks).toEqual([]))

  reopenDatabase()
  const second = openApp()
  await second.queue.goOn()
  await vi.waitFor(() => expect(second.told('finish')).toHaveLength(1))
  // Comparing the whole list also catches a photo that was taken twice, such as a, b, b, c.
  expect(publishedNames(started, works_id)).toEqual(names)
})

it('sends the same bytes again when only the answer was lost', async () => {
  const started = await startTestQueue()
  const { server, openApp } = started
  const { works_id, task } = await workOf(started)
  let lost = 0
  server.interfere = async (call, answer) => {
    // The server acts before the connection is cut, so it already has what the app must send
    // again. Calls 0, 2, 4 and 6 lose their answers; calls 1, 3, 5 and 7 repeat the three photos
    // and the closing request.
    const result = await answer()
    // Once for each request.
    if (lost++ % 2 === 0) call.request.raw.socket.destroy()
    return result
  }
  const { queue, told } = openApp()
  await queue.addTask(task)
  // The caller's object changes after the task was added, yet the server must get the old title:
  // the queue may not read the form again when it sends the closing request.
  task.finishParams.title = 'written after the form was sent'
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
  expect(server.store.tables.entries.get(works_id)).toMatchObject({ title: '五月的风' })
  // A step that fails once and then succeeds is not reported to the user.
  expect(told('error')).toEqual([])
})

it('removes a task while it is being sent, and ignores the late answer', async () => {
  const started = await startTestQueue()
  const { server, openApp } = started
  const { task } = await workOf(started)
  const order = server.store.tables.orders
    .all()
    .find(({ status, photographer: owner }) => status === '10' && owner === photographer)
  const { queue, events, told } = openApp()
  // The promise runs its callback at once, so this placeholder is replaced by the real resolver
  // before a request can arrive.
  let answerLate = () => {}
  const removed = new Promise<void>((resolve) => {
    answerLate = resolve
  })
  // The server takes the photo but holds back its answer until `answerLate` is called, which
  // leaves a request open while the task is removed.
  server.interfere = async (call, answer) => {
    const result = await answer()
    if (call.request.url === photoPath) await removed
    return result
  }
  // Three quick taps add one task.
  const taps = [1, 2, 3].map(() => queue.addTask(task))
  expect(await Promise.all(taps)).toEqual(['startUpload', undefined, undefined])
  const refined = { taskType: 'uploadTruing', finishParams: order?.id ?? '' } as const
  expect(await queue.addTask({ ...refined, sourceItems: [photo('r')] })).toBe('addQueue')
  expect(await queue.addTask(task)).toBeUndefined()
  // `copy` is set only after the compressed file has been written, so the removal meets a task
  // that already has a file on the phone.
  await vi.waitFor(() => expect(queue.currentTask?.nextStep?.copy).toBeDefined())
  await queue.removeTask(queue.tasks[0] as UploadImageTask)
  answerLate()

  // Only the refined photos can finish here, which shows that the removed task does not block the
  // one behind it.
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))
  const ofWork = events.filter((event) => event.taskType === 'uploadOpus').map((event) => event.uploadState)
  expect(ofWork.at(-1)).toBe('delete')
  expect(ofWork).not.toContain('success')
  expect(server.store.tables.orders.get(order?.id ?? '')?.status).toBe('11')
})

it('reports a full disk, sends nothing meanwhile, and goes on when there is room', async () => {
  const started = await startTestQueue()
  const { works_id, task } = await workOf(started)
  const { queue, told } = started.openApp()
  const full = new DOMException('', 'QuotaExceededError')
  const calls: string[] = []
  started.server.interfere = ({ request }, take) => {
    calls.push(request.url)
    return take()
  }
  // The copy of a photo and the queue's own record both fail, as they would on one full disk. The
  // store is spied on through its prototype because the test holds no instance of it.
  const writes = [vi.spyOn(appFiles, 'write'), vi.spyOn(UploadTaskStore.prototype, 'dropFault')]
  for (const write of writes) write.mockRejectedValue(full)
  await queue.addTask(task)
  await vi.waitFor(() => expect(told('error')).toMatchObject([{ message: '手机空间不足', isRepeated: false }]))
  await queue.goOn()
  await vi.waitFor(() => expect(told('error')).toMatchObject([{}, { isRepeated: true }]))
  // No request went out, because a copy must be stored before its photo is sent.
  expect([queue.currentTask?.fault?.reason, calls]).toEqual(['手机空间不足', []])

  // The spies sit on shared objects, so without this the writes of later tests would fail too.
  for (const write of writes) write.mockRestore()
  await queue.goOn()
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
})

it.each([
  { words: '图片无法识别', message: '“b”图片无法识别', isFinal: true },
  // A code without a text may stand for a temporary problem.
  { words: '', message: undefined, isFinal: false },
])('names the photo that the server refuses by "$words"', async ({ words, message, isFinal }) => {
  const started = await startTestQueue()
  const { task } = await workOf(started)
  const { queue, told } = started.openApp()
  let photos = 0
  // Files are sent one after another, so the second request carries "b". `unfitPicture` blames the
  // file, which makes it skippable in both cases; only a refusal with words is final.
  started.server.interfere = (_, take) => {
    if (++photos === 2) throw new Refusal(Answer.unfitPicture, words)
    return take()
  }
  await queue.addTask(task)
  await vi.waitFor(() => expect(told('error')).toMatchObject([{ message }]))
  expect(queue.currentTask?.fault).toMatchObject({ canSkip: true, isFinal })
})

it('waits for the user after a refusal, and for the network after a lost connection', async () => {
  const started = await startTestQueue()
  const { server, phone, openApp } = started
  const { works_id, task } = await workOf(started)
  const { queue, told } = openApp()
  phone.broken.add('b')
  await queue.addTask(task)
  await vi.waitFor(() => expect(told('error')).toMatchObject([{ index: 1, doneCount: 1, message: '“b”无法读取' }]))

  phone.broken.clear()
  // The photo is readable again, but `goOn` must leave a refused task alone. Only `resume`, the
  // user's own decision, starts it.
  await queue.goOn()
  expect(queue.currentTask?.fault?.kind).toBe('refused')
  server.interfere = (call) => void call.request.raw.socket.destroy()
  await queue.resume(queue.tasks[0] as UploadImageTask)
  await vi.waitFor(() => expect(told('error')).toHaveLength(2))

  server.interfere = undefined
  // The last failure was a lost connection, so this time `goOn` is enough.
  await queue.goOn()
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
})

it('sends the rest despite a refused task, an unreadable photo and a network failure that the phone does not report', async () => {
  const started = await startTestQueue()
  const { server, phone, openApp } = started
  const { works_id, task } = await workOf(started)
  // An order of another photographer, which the server refuses to this account. That task stays in
  // front of the work and must not hold it up.
  const strange = server.store.tables.orders.all().find((order) => order.photographer !== photographer)?.id ?? ''
  const first = openApp({ rest: 1 })
  phone.broken.add('b')
  let lost = 0
  // `lost` counts only photo calls of the work, since the URL is compared first. Ten of them fail,
  // enough for a first report and a repeated one before the line recovers.
  server.interfere = (call, answer) =>
    call.request.url === photoPath && lost++ < 10 ? void call.request.raw.socket.destroy() : answer()
  await first.queue.addTask({ taskType: 'uploadTruing', sourceItems: [photo('r')], finishParams: strange })
  await first.queue.addTask(task)
  const faults = () => openFaults(first.queue.tasks)
  await vi.waitFor(() => expect(faults()).toEqual([expect.any(String), '“b”无法读取, skip']))
  const ofLine = first.told('error').filter(({ taskType, message }) => taskType === 'uploadOpus' && !message)
  expect(ofLine.map(({ isRepeated }) => isRepeated)).toEqual([false, true])

  const told = faults()
  first.kill()
  reopenDatabase()
  const { queue } = openApp()
  await queue.goOn()
  // The faults must survive the restart word for word, and `goOn` must not clear them.
  expect(openFaults(queue.tasks)).toEqual(told)
  const [, work] = queue.tasks
  // Skips "b" as the strip's 跳过 does, by the record of the next step. "a" was sent before the
  // restart and still counts.
  await queue.takeBack(work?.nextStep?.image as UploadedImage)
  await vi.waitFor(() => expect(publishedNames(started, works_id)).toEqual(['a', 'c']))
})

it('keeps a task for its account when the session expires', async () => {
  const started = await startTestQueue()
  const { visitor, phone, openApp } = started
  const { works_id, task } = await workOf(started)
  const { queue, events, told } = openApp()
  // The session ends before the task is added, so its requests are turned away. The task must
  // leave the screen without an error, yet stay stored for its owner.
  await visitor.post('/usr/logout/')
  await queue.addTask(task)
  await vi.waitFor(() => expect(queue.tasks).toEqual([]))
  // The empty event makes screens redraw without the task.
  expect(events.at(-1)).toEqual({})

  await phone.login('100000202')
  await queue.goOn()
  expect(queue.tasks).toEqual([])

  await visitor.post('/usr/logout/')
  await phone.login(photographer)
  await queue.goOn()
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))
  expect(publishedNames(started, works_id)).toEqual(names)
  expect(told('error')).toEqual([])
})

it('drops the unsent tasks of an account that logs out', async () => {
  const started = await startTestQueue()
  const { server, visitor, phone, openApp } = started
  const { works_id, task } = await workOf(started)
  server.interfere = (call) => void call.request.raw.socket.destroy()
  const { queue } = openApp()
  await queue.addTask(task)
  server.interfere = undefined
  await visitor.post('/usr/logout/')
  phone.account = undefined
  // The account is passed by id because the phone has none by now.
  await queue.clear(photographer)

  await phone.login(photographer)
  await queue.goOn()
  expect(queue.tasks).toEqual([])
  expect(publishedNames(started, works_id)).toBeUndefined()
})

it('has the server delete the photos of a cancelled application, also if the network is back only later', async () => {
  const started = await startTestQueue()
  const { server, phone, openApp } = started
  const applicant = '100000301'
  await phone.login(applicant)
  const first = openApp()
  let photos = 0
  // Two of the seven photos arrive; every later call is cut off, including the request to delete
  // them.
  server.interfere = (call, answer) => (++photos > 2 ? void call.request.raw.socket.destroy() : answer())
  const sourceItems = ['front', 'back', ...'abcde'].map(photo)
  await first.queue.addTask({ taskType: 'uploadIDCard', sourceItems, finishParams: { homepage: '' } })
  await vi.waitFor(() => expect(first.told('error')).toHaveLength(1))
  const received = () => server.relations.draftsOf(applicant).flatMap(({ pictures }) => pictures)
  expect(received()).toHaveLength(2)
  // The network is still down, so the deletion has to be stored as a task of its own and outlive
  // the app that is killed next.
  await first.queue.removeTask(first.queue.tasks[0] as UploadImageTask)
  first.kill()

  server.interfere = undefined
  reopenDatabase()
  const second = openApp()
  await second.queue.goOn()
  await vi.waitFor(() => expect([received(), second.queue.tasks]).toEqual([[], []]))
})
