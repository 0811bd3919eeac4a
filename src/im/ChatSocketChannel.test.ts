/*
 * Runs the channel against a WebSocket server in the same process. Timers are fake while the
 * traffic is real, so a test advances the clock to pass a wait, then polls until frames have
 * travelled. `beforeEach` leaves the channel `up`, with the three opening commands already in
 * `asked`. A test changes the server by replacing `answer` or `welcome`. The channel, the database
 * state and the lifecycle outlive a test, so it must leave them usable for the next.
 */
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { appLifecycle } from '@/platform/appWindow'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { databaseState, openDatabase } from '@/platform/database'
import { PreferencesStore } from '@/storage/PreferencesStore'
import type { ChatFrame } from './ChatFrame'
import { ChatOutbox } from './ChatOutbox'
import { type ChannelState, ChatSocketChannel } from './ChatSocketChannel'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatDatabase } from './database/ChatDatabase'

interface ServerSocket {
  on(event: 'message', listener: (data: Buffer) => void): void
  send(text: string): void
  terminate(): void
}

const { WebSocket, WebSocketServer } = await import('ws' as string)
globalThis.WebSocket = WebSocket
// Set before the first `connect`, because `startListening` adds its listeners to `window` only
// once.
globalThis.window = new EventTarget() as typeof window

/** A server that can also stay silent or refuse connections. */
let server: { clients: Set<ServerSocket>; address(): AddressInfo; close(): void }
let asked: ChatFrame[]
let answer: (frame: ChatFrame) => ChatFrame | undefined
let welcome: (letIn: (isWelcome: boolean) => void) => void

const politely = ({ cmd, msgid }: ChatFrame): ChatFrame => ({ ctrl: cmd, msgid, send_tm: '1781505127.5' })
const silently = () => undefined

/** The commands that begin each connection. */
const opening = 'lista listf_ex offline'

const words = () => asked.map(({ cmd }) => cmd).join(' ')
const touch = () => window.dispatchEvent(new Event('pointerdown'))
const reaches = (state: ChannelState) => vi.waitFor(() => expect(ChatSocketChannel.state.value).toBe(state))

function say(frame: ChatFrame) {
  for (const socket of server.clients) socket.send(JSON.stringify(frame))
}

/**
 * Cuts the sockets without a closing handshake, as a lost network does. The channel then waits for
 * its scheduler: the first retry has come once 2 seconds are advanced.
 */
async function breakLine() {
  for (const socket of server.clients) socket.terminate()
  await reaches('closed')
}

beforeEach(async () => {
  // The intervals are faked for the rxjs `timer` in `onPause`. `Date` stays real, so advancing the
  // clock does not make a hidden page stale in `onResume`.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  asked = []
  answer = politely
  welcome = (letIn) => letIn(true)
  const verifyClient = (_: unknown, letIn: (isWelcome: boolean) => void) => welcome(letIn)
  server = new WebSocketServer({ port: 0, verifyClient }).on('connection', (socket: ServerSocket) => {
    socket.on('message', (data) => {
      const frame = JSON.parse(String(data))
      asked.push(frame)
      const reply = answer(frame)
      if (reply) socket.send(JSON.stringify(reply))
    })
  })
  PreferencesStore.putString('HANDLEINPUTIP', `http://localhost:${server.address().port}`)
  AppGlobals.currentUser = UserProfile.of({ username: '100000301' })
  AppGlobals.switchTablesTo('100000301')
  await ChatSocketChannel.connect()
  await reaches('up')
})

afterEach(async () => {
  vi.useRealTimers()
  // Before the sockets are cut, as the channel would otherwise take that for a lost connection and
  // schedule a retry.
  ChatSocketChannel.close()
  await breakLine()
  server.close()
})

it('reconnects by itself, but not while a slow fetch is still running', async () => {
  answer = silently
  await breakLine()
  vi.advanceTimersByTime(2000)
  await reaches('fetching')
  await vi.waitFor(() => expect(words()).toBe(`${opening} lista`))
  // Longer than `openingPatience`, whose timer `opened` has cleared. A reconnect would show in
  // `words()` as a further `lista`.
  vi.advanceTimersByTime(30_000)
  answer = politely
  say(politely(asked.at(-1) as ChatFrame))
  await reaches('up')
  expect(words()).toBe(`${opening} ${opening}`)
})

it('gives up a connection that has not opened after 20 seconds', async () => {
  const ignored = vi.fn()
  const politeWelcome = welcome
  welcome = ignored
  await breakLine()
  vi.advanceTimersByTime(2000)
  await vi.waitFor(() => expect(ignored).toHaveBeenCalledOnce())
  welcome = politeWelcome
  vi.advanceTimersByTime(20_000)
  expect(ChatSocketChannel.state.value).toBe('closed')
  // The second failure in a row is given 4 seconds for its retry, where the first needs 2.
  vi.advanceTimersByTime(4000)
  await reaches('up')
})

// `wantLine` is called through a function because `startListening` replaces it only at the first
// `connect`, after this table is built.
it.each([
  ['writes', () => ChatSocketManager.wantLine()],
  ['touches the page', touch],
])('reconnects at once when the user %s, and lets open orders load what they have missed', async (_, act) => {
  const told = vi.fn()
  const listening = eventBus.on(OrderCardEvent).subscribe(told)
  await breakLine()
  act()
  await reaches('up')
  await vi.waitFor(() => expect(told).toHaveBeenCalledExactlyOnceWith(new OrderCardEvent(undefined, '')))
  listening.unsubscribe()
})

it('tries again when the database cannot be opened, though the user touches the page', async () => {
  ChatSocketChannel.close()
  // With the session closed first, this change starts nothing. It makes `mayOpen` false, so that
  // the touch does not reach `openAnew`, which would cancel the retry.
  databaseState.next('closed')
  vi.spyOn(ChatDatabase, 'open')
    .mockRejectedValueOnce(new Error('disk I/O error'))
    .mockImplementationOnce(() => {
      // `onDatabase` hears this and connects as well. `open` returns if there is a line, so there
      // is still only one socket.
      databaseState.next('memory')
      return openDatabase()
    })
  await ChatSocketChannel.connect()
  touch()
  expect(ChatSocketChannel.state.value).toBe('closed')
  vi.advanceTimersByTime(2000)
  await reaches('up')
})

it('repeats a command after a reconnect, with the same id', async () => {
  answer = silently
  const friends = ChatSocketManager.sendBusinessMessage({ cmd: 'listf' })
  await vi.waitFor(() => expect(words()).toBe(`${opening} listf`))
  answer = politely
  await breakLine()
  vi.advanceTimersByTime(2000)
  // Index 3 is the first `listf`, after the three opening commands. The answer comes over the
  // second connection, yet carries that id.
  expect(await friends).toMatchObject({ ctrl: 'listf', msgid: asked[3]?.msgid })
  // Else the next test would hear the remaining commands of this connection.
  await reaches('up')
})

it('asks for news after a silent minute, and reconnects when no answer comes', async () => {
  answer = silently
  vi.advanceTimersByTime(60_000)
  await vi.waitFor(() => expect(words()).toBe(`${opening} offline`))
  answer = politely
  // Ten seconds without an answer lead to `openAnew`, which connects directly, without the delay
  // of a scheduled retry.
  vi.advanceTimersByTime(10_000)
  await reaches('up')
  expect(words()).toBe(`${opening} offline ${opening}`)
})

it('fetches messages again that were only kept in memory, once there are tables on the disk', async () => {
  databaseState.next('stored')
  await breakLine()
  vi.advanceTimersByTime(2000)
  await reaches('up')
  expect(asked.at(-1)).toMatchObject({ cmd: 'offline' })
  expect(asked.at(-1)).not.toHaveProperty('end_tm')
  databaseState.next('memory')
})

it('reconnects with the newer login of another window', async () => {
  vi.spyOn(ApiClient, 'currentToken').mockReturnValue('new')
  // The connection was opened with another token than `new`, so `received` reconnects before it
  // reaches the step that ends the session.
  say({ ctrl: 'exit', msgid: '1', data: '登录已失效，请重新登录' })
  await vi.waitFor(() => expect(words()).toBe(`${opening} ${opening}`))
  await reaches('up')
})

it('does not reconnect after the server has ended the session', async () => {
  say({ ctrl: 'exit', msgid: '1', data: '账号已被停用' })
  await reaches('closed')
  // Ten minutes, as long as a scheduled attempt may be away.
  vi.advanceTimersByTime(600_000)
  expect(ChatSocketChannel.state.value).toBe('closed')
})

it.each<[string, () => void, () => void]>([
  ['the app is hidden', () => appLifecycle.next('paused'), () => appLifecycle.next('resumed')],
  [
    'there is no network',
    () => ConnectivityMonitor.changes.next('none'),
    () => ConnectivityMonitor.changes.next('wifi'),
  ],
  ['another window has the tables', () => databaseState.next('elsewhere'), () => databaseState.next('memory')],
])('is closed while %s', async (_, leave, comeBack) => {
  leave()
  // A hidden page looks for unfinished work on a fake timer. It fires here because `vi.waitFor`
  // moves fake timers a little at each check.
  await reaches('closed')
  comeBack()
  await reaches('up')
})

it('stays connected in the background until a message is prepared', async () => {
  let finish = () => {}
  const work = new Promise<void>((resolve) => {
    finish = resolve
  })
  const message = ChatOutbox.begin(() => work)
  appLifecycle.next('paused')
  // Less than the 10 seconds of `farewell`, so it is the unfinished work that keeps the line open.
  vi.advanceTimersByTime(3000)
  expect(ChatSocketChannel.state.value).toBe('up')
  finish()
  // Lets `begin` count the work as done before the next check, which comes within a second.
  await message
  vi.advanceTimersByTime(1000)
  expect(ChatSocketChannel.state.value).toBe('closed')
  appLifecycle.next('resumed')
})
