/*
 * Runs the chat over real sockets against a test server with emptied mailboxes. A test signs in
 * one or more phones, sends commands, and compares the answers, the frames pushed to other phones
 * and the replies to `offline`. Each call to `start` makes its own server, whose store, chat and
 * clock the tests also reach directly, to count rows or let hours pass without waiting. Since
 * pushed frames arrive in their own time, tests wait with `next`, `until` or a question on the
 * same socket before they compare.
 */
import { expect, it, onTestFinished } from 'vitest'
import { TestPhone } from '../chat/testPhone.ts'
import { day, hour } from '../clock.ts'
import { createServer } from '../createServer.ts'
import { startTestServer } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'

async function start() {
  const { server, address, signIn } = await startTestServer()
  // The store starts with letters of its own. They are removed so that exact comparisons see only
  // what the test sends.
  for (const { owner, msgid } of server.store.tables.letters.all()) server.chat.mailboxes.remove(owner, msgid)
  const phoneOf = async (username: string) => TestPhone.open(address, await signIn(username))
  return { server, address, signIn, phoneOf }
}

/**
 * `values` comes last, so a test can replace the recipient, the command or the kind, or add a
 * `msgid`.
 */
const text = (data: string, values = {}) => ({ cmd: 'one', to: deer, msgtype: '1', data, ...values })
/**
 * With `end_tm` '1' the reply holds what this session has not confirmed. A caller that passes `{}`
 * replaces the whole default, so `end_tm` is left out and the reply holds everything.
 */
const missed = async (phone: TestPhone, values = { end_tm: '1' }) => {
  const { msgs } = await phone.ask({ cmd: 'offline', version: '1', begin_tm: '0', ...values })
  return msgs.map(({ data }: { data: string }) => data)
}

it('delivers a message to the partner, and a copy to the other phones of its author', async () => {
  const { phoneOf } = await start()
  const [mine, tablet, friend] = await Promise.all([phoneOf(fish), phoneOf(fish), phoneOf(deer)])
  // One character for each byte value from 0 to 255, so a conversion that loses or changes any
  // byte of the picture shows up in `data`.
  const bytes = String.fromCharCode(...Array.from({ length: 256 }, (_, index) => index))
  // `from`, `sender` and `send_tm` are false on purpose: the server must put its own values in
  // their place.
  const message = {
    ...text(bytes),
    msgtype: '2',
    other1: '168#,@126',
    from: '100000302',
    sender: 'server',
    send_tm: '1',
  }
  const answer = await mine.ask(message)
  expect(answer).toEqual({ ctrl: 'ack', msgid: answer.msgid })

  const here = await friend.next((frame) => frame.ctrl === 'one')
  expect(here).toMatchObject({
    msgid: answer.msgid,
    from: fish,
    sender: fish,
    to: deer,
    data: bytes,
    other1: '168#,@126',
  })
  expect(here.sender_info).toEqual({ username: fish, nickname: '小鱼', photo_url: 'files/seed/face-301.jpg' })
  expect(here.send_tm).toMatch(/^\d{10}\.\d{6}$/)
  const copy = await tablet.next((frame) => frame.ctrl === 'one')
  expect(copy).toMatchObject({ msgid: answer.msgid, from: fish, data: bytes, to_info: { username: deer } })
  // The sending phone gets the answer alone. Its session already counts as a receiver of the
  // author's copy.
  expect(mine.frames).toEqual([answer])
})

it('runs a repeated command once, also after a restart', async () => {
  const { server, address: before, signIn } = await start()
  const visitor = await signIn(fish)
  const friend = await signIn(deer)
  server.chat.lines.interfere = () => {}
  // Ids are microseconds since 1970 as text, here the present moment.
  const message = text('在吗', { msgid: String(Date.now() * 1000) })
  const cutOff = await TestPhone.open(before, visitor)
  cutOff.send(message)
  // The command is sent without waiting for its answer. The server may close only when the deed is
  // stored, or there would be nothing to recognise the repeats by.
  await expect.poll(() => server.store.tables.deeds.size).toBe(1)
  await server.close()

  // The second server knows the deed and both sessions only from the folder of the first.
  const again = await createServer({ folder: server.store.folder })
  onTestFinished(() => again.close())
  const address = await again.listen(0)
  const mine = await TestPhone.open(address, visitor)
  for (const _ of ['once', 'more']) expect((await mine.ask(message)).ctrl).toBe('ack')
  expect(await missed(await TestPhone.open(address, friend))).toEqual(['在吗'])
})

it('sends a session what it has not confirmed, and everything to a phone with new tables', async () => {
  const { address, signIn, phoneOf } = await start()
  const mine = await phoneOf(fish)
  const visitor = await signIn(deer)
  const first = await TestPhone.open(address, visitor)
  await mine.ask(text('一'))
  await mine.ask(text('二'))
  const { msgid } = await first.next((frame) => frame.data === '一')
  first.send({ cmd: 'ack', msgid })
  // '二' is not confirmed yet, but this socket has already been sent it, so it does not come twice.
  // A new socket of the same session does get it, as the next check shows.
  expect(await missed(first)).toEqual([])

  const second = await TestPhone.open(address, visitor)
  expect(await missed(second)).toEqual(['二'])
  // Asking for everything also brings back '一', although this session had confirmed it.
  expect(await missed(await TestPhone.open(address, visitor), {} as { end_tm: string })).toEqual(['一', '二'])
  // The phone was lost before it had stored them.
  expect(await missed(await TestPhone.open(address, visitor))).toEqual(['一', '二'])
  // A new sign-in is a new session, which has confirmed nothing. The author can fetch both
  // messages too, from the copies in the author's own mailbox.
  expect(await missed(await phoneOf(deer))).toEqual(['一', '二'])
  expect(await missed(mine, {} as { end_tm: string })).toEqual(['一', '二'])
})

it('sends the rest of many missed messages without being asked', async () => {
  const { phoneOf } = await start()
  const mine = await phoneOf(fish)
  const all = Array.from({ length: 230 }, (_, index) => String(index))
  await Promise.all(all.map((data) => mine.ask(text(data))))
  const friend = await phoneOf(deer)
  const batch = await missed(friend)
  expect(batch).toHaveLength(200)
  // 31 frames are the answer to `offline` and the 30 messages beyond the first 200, each in a
  // frame of its own. `slice(1)` below drops that answer.
  await friend.until(() => friend.frames.length === 31)
  expect([...batch, ...friend.frames.slice(1).map(({ data }) => data)]).toEqual(all)
})

it('refuses what cannot be delivered', async () => {
  const { phoneOf } = await start()
  const phone = await phoneOf(fish)
  // 'constructor' is a name that plain objects inherit, so a careless lookup among the kinds would
  // find something. The picture fails because its empty `other1` does not have the form of a size.
  const refused = {
    'to oneself': text('嗨', { to: fish }),
    'to nobody': text('嗨', { to: '100999999' }),
    'to a strange group': text('嗨', { cmd: 'group', to: 'g1' }),
    'an order card': text('{}', { msgtype: '9' }),
    'a picture without its size': text('x', { msgtype: '2', other1: '' }),
    'of no kind': text('x', { msgtype: 'constructor' }),
    'too long': text('长'.repeat(5001)),
    'an unknown command': { cmd: 'dance' },
  }
  for (const [what, message] of Object.entries(refused)) {
    expect(await phone.ask(message), what).toMatchObject({ ctrl: 'err', data: expect.any(String) })
  }
})

it('gives a message a new id on all phones if it comes late, or from a wrong clock', async () => {
  const { phoneOf } = await start()
  const [mine, tablet, friend] = await Promise.all([phoneOf(fish), phoneOf(fish), phoneOf(deer)])
  const now = () => Date.now() * 1000
  // Ten minutes ago, thirty seconds ago and a day ahead, in microseconds: 600e6 is 600 seconds.
  // All three ids are replaced.
  const written = [now() - 600e6, now() - 30e6, now() + 86_400e6].map(String)
  const renamed = []
  for (const [place, msgid] of written.entries()) {
    const answer = await mine.ask(text(String(place), { msgid }))
    expect(answer).toEqual({ ctrl: 'ack', msgid, new_msgid: expect.stringMatching(/^\d{16}$/) })
    renamed.push(answer.new_msgid)
  }
  // Sorting as text is enough, as all the ids have 16 digits. The new ids must rise in the order
  // of sending, whatever the written ones say.
  expect(renamed.toSorted()).toEqual(renamed)
  expect(Math.abs(Number(renamed[0]) - now())).toBeLessThan(10e6)
  for (const phone of [tablet, friend]) {
    await phone.until(() => phone.frames.length === 3)
    expect(phone.frames.map(({ msgid }) => msgid)).toEqual(renamed)
  }
  // A retry after a lost answer.
  expect(await mine.ask(text('0', { msgid: written[0] }))).toMatchObject({ new_msgid: renamed[0] })
  // One second ahead is later than the ids given so far and close enough to the server's clock, so
  // the id is kept and the answer has no `new_msgid`.
  const next = String(now() + 1e6)
  expect(await mine.ask(text('3', { msgid: next }))).toEqual({ ctrl: 'ack', msgid: next })
})

it('keeps both an order card and a message of the same customer that have the same id', async () => {
  const { server, phoneOf } = await start()
  const mine = await phoneOf(fish)
  // The card is sent by the server itself and gets its id there. The customer's message then uses
  // the same id, so an id alone must not mark it as a repeat.
  const { msgid } = server.chat.send(deer, { ctrl: 'one', msgtype: '9', from: fish, to: deer, data: '{}' })
  expect(await mine.ask(text('你好', { msgid }))).toMatchObject({ ctrl: 'ack' })
  expect(await missed(await phoneOf(deer))).toEqual(['{}', '你好'])
})

it('tells a phone why its session has ended, and reads nothing more from it', async () => {
  const { address, signIn, phoneOf, server } = await start()
  const [here, there] = [await signIn(fish), await signIn(fish)]
  const [mine, tablet] = [await TestPhone.open(address, here), await TestPhone.open(address, there)]
  const password = { new_password1: 'Abcd12345', new_password2: 'Abcd12345' }
  // The password is changed in the session of `mine`. `tablet` is in another session of the
  // account, and `stranger` connects with that session after it has ended.
  await here.post('/usr/change_password/', { old_password: 'Quovix2026', ...password })
  const stranger = await TestPhone.open(address, there)
  for (const phone of [mine, tablet, stranger]) phone.send(text('嗨', { msgid: '1' }))

  expect(await missed(await phoneOf(deer))).toEqual([])
  // `mine` gets no 'exit' frame, but its message is not answered either: its old socket is no
  // longer read, like the other two.
  const said = [mine, tablet, stranger].map(({ frames }) => frames.map(({ ctrl, data }) => `${ctrl} ${data}`))
  expect(said).toEqual([[], ['exit 密码已修改，请重新登录'], ['exit 登录已失效，请重新登录']])
  expect([mine, tablet, stranger].some(({ isClosed }) => isClosed)).toBe(false)
  expect(server.store.tables.deeds.size).toBe(0)
  // The phones have had time to close their sockets.
  server.clock.advance(10_000)
  // Until this check the sockets stay open. It closes those that their phones have left open.
  server.chat.lines.checkLife()
  for (const phone of [mine, tablet, stranger]) await phone.until(() => phone.isClosed)
})

it('keeps ten sockets for each user, and ends the oldest', async () => {
  const { address, signIn } = await start()
  const visitor = await signIn(fish)
  const phones: TestPhone[] = []
  // Opened one after another, so that the first is surely the oldest when the eleventh arrives.
  for (let count = 0; count < 11; count++) phones.push(await TestPhone.open(address, visitor))
  await phones[0]?.until(() => phones[0]?.isClosed === true)
  expect(phones.filter(({ isClosed }) => isClosed)).toHaveLength(1)
})

it('limits the commands of an account in an hour', async () => {
  const { phoneOf, server } = await start()
  const phone = await phoneOf(fish)
  // Refused commands count, too, and write nothing to the disk.
  for (let turn = 0; turn < 2001; turn++) phone.send({ cmd: 'deletef', to: 'nobody', msgid: String(turn + 1) })
  await phone.until(() => phone.frames.length >= 2001)
  expect(phone.frames.filter(({ data }) => data === '发送过于频繁，请稍后再试')).toHaveLength(1)
  server.clock.advance(hour)
  expect((await phone.ask(text('在吗'))).ctrl).toBe('ack')
})

it('goes on sending when a message is removed before its turn', async () => {
  const { server } = await start()
  const { mailboxes } = server.chat
  const sent = ['一', '二', '三'].map((data) => server.chat.send(fish, { ctrl: 'askf', data }))
  const missing = mailboxes.missing(fish, 'phone')
  // Takes '一', so that the removal of '二' falls in the middle of the iteration.
  missing.next()
  mailboxes.remove(fish, String(sent[1]?.msgid))
  expect([...missing].at(-1)?.frame.data).toBe('三')
})

it('deletes received messages after a month, a part each minute', async () => {
  const { server } = await start()
  const { letters } = server.store.tables
  // The mailbox owner is repeated 6000 times, which makes 6000 letters for one user. One minute's
  // job deletes 5000 of them and the next the remaining 1000.
  server.chat.mailboxes.put(Array(6000).fill(fish), { ctrl: 'one' }, { receivedBy: 'phone' })
  server.clock.advance(31 * day)
  const left: number[] = []
  for (let minute = 0; minute < 2; minute++) {
    await server.runMinuteJobs()
    left.push(letters.count("json_extract(value, '$.receivedBy[0]') = 'phone'"))
  }
  expect(left).toEqual([1000, 0])
})

it('closes the socket of a phone that no longer answers', async () => {
  const { server, phoneOf } = await start()
  const [gone, there] = await Promise.all([phoneOf(fish), phoneOf(deer)])
  // A paused socket reads no pings and so answers none, while the connection itself stays open.
  gone.socket.pause()
  for (let minutes = 0; minutes < 4; minutes++) {
    server.chat.lines.checkLife()
    await new Promise((resolve) => there.socket.once('ping', resolve))
    // The answer to this question shows that the server has read what the phone sent before it,
    // the pong included, before the clock moves on.
    await there.ask({ cmd: 'offline' })
    server.clock.advance(20_000)
  }
  // The phone must read again to notice that the server has closed the socket.
  gone.socket.resume()
  await gone.until(() => gone.isClosed)
  expect(there.isClosed).toBe(false)
})

it('answers others while a phone sends thousands of frames', async () => {
  const { server, phoneOf } = await start()
  const phone = await phoneOf(fish)
  for (let turn = 0; turn < 3000; turn++) phone.send({ cmd: 'lista', msgid: String(turn + 1) })
  await phone.until(() => phone.frames.length > 0)
  await server.http.inject('/main/start/')
  // The page is answered before half of the 3000 answers have arrived, so the frames of one phone
  // are not worked through in a single run.
  expect(phone.frames.length).toBeLessThan(1500)
})
