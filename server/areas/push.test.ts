/*
 * Tests the notifications for phones that have no chat socket open, over real connections to a
 * test server. `start` signs in two users, binds a device to the first and lets the second write.
 * The tests then either read the stream of notifications through `listen` or look at the `waiting`
 * list in the row of the device.
 */
import { expect, it } from 'vitest'
import { TestPhone } from '../chat/testPhone.ts'
import type { Group } from '../tables/chats.ts'
import { startTestServer, Visitor } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'
const register_id = 'a'.repeat(32)

/**
 * The first user is signed in and bound but opens no socket, so what `write` sends has to go out
 * as a notification.
 */
async function start() {
  const { address, visitor, server } = await startTestServer()
  const friend = new Visitor(address)
  await Promise.all([visitor.login(fish), friend.login(deer)])
  const writer = await TestPhone.open(address, friend)
  const write = (data: string) => writer.ask({ cmd: 'one', to: fish, msgtype: '1', data })
  await visitor.post('/web/bind_registerid/', { register_id })
  return { address, visitor, server, write }
}

/** Reads `count` notifications. */
async function listen(visitor: Visitor, count: number) {
  const response = await visitor.fetch(`/outside/push/?register_id=${register_id}`)
  const reader = (response.body as ReadableStream<Uint8Array>).getReader()
  const decoder = new TextDecoder()
  let text = ''
  // An event counts only once its closing blank line has arrived, so one cut in two by the network
  // is not parsed too early.
  const read = () => Array.from(text.matchAll(/^data: (.*)\n\n/gm), ([, json = '']) => JSON.parse(json))
  // `stream: true` keeps back the bytes of a character split between two chunks; the Chinese texts
  // would break without it.
  while (read().length < count) text += decoder.decode((await reader.read()).value, { stream: true })
  await reader.cancel()
  return read()
}

it('notifies a phone without a socket, also of what it has missed', async () => {
  const { address, visitor, write } = await start()
  await write('六月二十号可以吗')
  const phone = await TestPhone.open(address, visitor)
  await write('看到了吗')
  phone.socket.close()
  // Before the socket has closed, the next message could still go there and never become a
  // notification.
  await phone.until(() => phone.isClosed)
  // Not awaited yet: the second notification is written only on the next line. The message sent
  // while the socket was open must be missing from both.
  const both = listen(visitor, 2)
  await write('在吗')
  const extras = {
    port: 'advice',
    id: deer,
    status: '',
    nickname: '林见鹿',
    photo_url: 'files/seed/face-201.jpg',
    nid_type: '',
  }
  expect(await both).toEqual([
    { title: '林见鹿', content: '六月二十号可以吗', extras },
    { title: '林见鹿', content: '在吗', extras },
  ])
})

it('keeps only the latest notifications that a phone has missed', async () => {
  const { server, write } = await start()
  for (let count = 1; count <= 60; count++) await write(`第${count}条`)
  // Of 60 messages the 50 latest stay, which are numbers 11 to 60.
  const waiting = server.store.tables.pushDevices.get(register_id)?.waiting ?? []
  expect([waiting.length, waiting.at(-1)?.notification.content]).toEqual([50, '第60条'])
})

it('notifies neither users who have signed out nor the previous user of a phone', async () => {
  const { visitor, server, write } = await start()
  await write('只给你看')
  await visitor.post('/usr/logout/')
  await write('在吗')
  const waiting = () => server.store.tables.pushDevices.get(register_id)?.waiting
  // Only the message from before the logout is waiting.
  expect(waiting()).toHaveLength(1)
  await visitor.login(fish)
  await visitor.post('/web/bind_registerid/', { register_id })
  const other = new Visitor(visitor.address)
  await other.login('100000303')
  await other.post('/web/bind_registerid/', { register_id })
  await write('在吗')
  // Binding the phone to another user clears what was waiting for the previous one, and the new
  // message does not reach it either.
  expect(waiting()).toEqual([])
})

it('keeps one device for each login, and none of a login that has ended', async () => {
  const { visitor, server } = await start()
  const devices = () => server.store.tables.pushDevices.all().filter(({ username }) => username === fish)
  for (const sign of ['b', 'c']) await visitor.post('/web/bind_registerid/', { register_id: sign.repeat(32) })
  // Three bindings in one login, with a, b and c: each replaces the one before.
  expect(devices().map(({ registerId }) => registerId)).toEqual(['c'.repeat(32)])
  await visitor.post('/usr/logout/')
  // The device of an ended login is cleared by a minute job, run by hand here.
  await server.runMinuteJobs()
  expect(devices()).toEqual([])
})

it('lets a user write on in a large group while its other members are away', async () => {
  const { server, address, visitor } = await start()
  const { accounts, sessions, groups } = server.store.tables
  const members = accounts
    .all()
    .slice(-499)
    .map(({ username }) => username)
  for (const username of members) {
    // Rows are written straight into the tables, as 499 real logins would be slow. The username
    // serves as token and device id too, which keeps them distinct.
    sessions.put({ tokenHash: username, username, lastSeen: server.clock.now() })
    server.push.bind(username, username, username)
  }
  groups.put({ ...(groups.all()[0] as Group), id: 'g1', members: [fish, ...members] })
  const phone = await TestPhone.open(address, visitor)
  for (let count = 0; count < 12; count++) {
    // Twelve messages to 499 absent members make 5988 deliveries, and the writer must still get
    // each message acknowledged.
    const answer = await phone.ask({ cmd: 'group', to: 'g1', msgtype: '1', data: '好'.repeat(5000) })
    expect(answer.ctrl).toBe('ack')
  }
})
