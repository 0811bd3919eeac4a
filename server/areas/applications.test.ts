import { existsSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { minute } from '../clock.ts'
import { startTestServer, Visitor } from '../testing.ts'

const customer = '100000301'
const colors = ['red', 'green', 'blue', 'white', 'black', 'gray', 'pink']
const photos = Promise.all(
  colors.map((background) =>
    sharp({ create: { width: 30, height: 20, channels: 3, background } })
      .jpeg()
      .toBuffer(),
  ),
)

/** A user who applies: the photos first, then the form. */
async function start() {
  const { server, address } = await startTestServer()
  const phone = async (username = customer, device = new Visitor(address)) => {
    await device.login(username)
    const check = async (task: string, image = 0) => {
      const body = new FormData()
      const color = colors[image] as string
      body.append('image', new Blob([new Uint8Array((await photos)[image] as Buffer)]), color)
      const reply = await device.fetch('/usr/check/', { method: 'POST', body, headers: { 'upload-task': task } })
      return ((await reply.json()) as { ret: string }).ret
    }
    const identify = async (task: string) => {
      const headers = { 'upload-task': task, 'content-type': 'application/json' }
      const body = JSON.stringify({
        real_name: '  ',
        email: '鱼@鱼.中国',
        birth: '1996-02-11',
        gender: '0',
        homepage: '',
      })
      return (
        (await (await device.fetch('/usr/identify/', { method: 'POST', headers, body })).json()) as { ret: string }
      ).ret
    }
    const apply = async (task: string) => {
      for (const image of colors.keys()) await check(task, image)
      return identify(task)
    }
    return { device, check, identify, apply }
  }
  const application = () => server.store.tables.applications.get(customer)
  const staff = new Visitor(address)
  await staff.login('100000120')
  const decide = (decision: object) =>
    staff.post('/usr/official_register_camerist/', { camerist_id: customer, ...decision })
  return { server, phone, staff, application, decide }
}

it('takes the application of one phone at a time, complete, and accepts a retry after a lost answer', async () => {
  const { server, phone, application, decide } = await start()
  const [one, other] = [await phone(), await phone()]
  expect(await one.check('given up', 6)).toBe('90')
  expect(await one.check('first', 0)).toBe('90')
  expect(await other.check('second', 1)).toBe(Answer.notAllowed)
  expect(await one.apply('first')).toBe('90')
  expect(application()?.pictures.map(({ name }) => name)).toEqual(colors)
  expect(await other.check('second', 1)).toBe(Answer.notAllowed)

  await decide({ agree: '0', fail_text: '请换一张' })
  expect(await one.identify('first')).toBe('90')
  expect(application()).toMatchObject({ status: '3', failText: '请换一张' })
  // The user signs out between two photos, and in again.
  expect(await other.check('broken off')).toBe('90')
  await other.device.post('/usr/logout/')
  await other.device.login(customer)
  expect(await other.check('begun anew')).toBe('90')
  await other.device.post('/usr/logout/')
  await other.device.login(customer)
  // An aborted application does not block the other phone for long.
  expect(await one.check('third')).toBe('90')
  server.clock.advance(6 * minute)
  expect(await other.apply('fourth')).toBe('90')
})

it.each(['cancelled', 'cancelled after a lost answer', 'dropped by a logout'])(
  'keeps no photo of an application that was %s',
  async (end) => {
    const { server, phone, application } = await start()
    const { device, check, apply } = await phone()
    await (end === 'cancelled after a lost answer' ? apply('first') : check('first'))
    const [draft] = server.relations.draftsOf(customer)
    const card = (application() ?? draft)?.pictures[0]?.url ?? ''
    if (end !== 'dropped by a logout') await device.send('DELETE', '/usr/check/', { upload_task: 'first' })
    else {
      await device.post('/usr/logout/')
      await device.login(customer)
    }
    await expect.poll(() => existsSync(join(server.store.folder, card))).toBe(false)
    // A photo that was still on its way.
    expect(await check('first', 1)).toBe(Answer.notAllowed)
    expect(await apply('second')).toBe('90')
  },
)

it('takes one decision, and only on the application that the staff have seen', async () => {
  const { server, phone, staff, application, decide } = await start()
  const { device, apply, check } = await phone()
  await apply('task')
  expect((await decide({ agree: '1', register_begin_tm: '2026-05-06 15:02:10' })).ret).toBe(Answer.outdated)
  expect(application()?.status).toBe('1')

  const card = application()?.pictures[0]?.url ?? ''
  const shown = await staff.fetch(`/${card}_200x200`)
  expect([shown.status, shown.headers.get('cache-control')]).toEqual([200, 'private, no-store'])
  expect((await device.fetch(`/${card}_200x200`)).status).toBe(404)
  const decisions = await Promise.all(['1', '1'].map((agree) => decide({ agree })))
  expect(decisions.map(({ ret }) => ret).sort()).toEqual([Answer.outdated, Answer.done])
  expect(server.store.tables.accounts.get(customer)).toMatchObject({
    ...{ isPhotographer: true, certifiedAt: expect.any(Number), email: '鱼@鱼.中国' },
  })
  await expect.poll(async () => (await staff.fetch(`/${card}`)).status).toBe(404)
  expect(await check('again')).toBe(Answer.notAllowed)
  expect((await device.get('/usr/auth_camerist_status/')).data).toMatchObject({ status: '2' })
})
