import { BehaviorSubject, first, firstValueFrom, skip, takeUntil, timer } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { within } from '@/core/within'
import { AppGlobals } from '@/models/AppGlobals'
import { ApiClient } from '@/net/ApiClient'
import { login } from '@/net/login'
import { ServerConfig } from '@/net/ServerConfig'
import { appLifecycle } from '@/platform/appWindow'
import { ConnectivityMonitor, type ConnectivityResult } from '@/platform/ConnectivityMonitor'
import { type DatabaseState, databaseState } from '@/platform/database'
import { showToast } from '@/platform/showToast'
import type { ChatFrame } from './ChatFrame'
import { ChatOutbox } from './ChatOutbox'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatDatabase } from './database/ChatDatabase'
import { fetchLists } from './fetchLists'
import { OfflineWindow, readOfflineMessage } from './OfflineWindow'
import { ReconnectScheduler } from './ReconnectScheduler'
import { SocketLine } from './SocketLine'

/** fetching: the socket is open, and the phone fetches what it has missed. up: all of that is stored. */
export type ChannelState = 'closed' | 'opening' | 'fetching' | 'up'

/** The browser itself gives up only after minutes. */
const openingPatience = 20_000
const silencePatience = 60_000
const answerPatience = 10_000
/** For how many seconds, at most, a hidden page stays connected to finish sending. */
const farewell = 10

/** True from a login to the end of its session. */
let isWanted = false
let isListening = false
let hiddenSince: number | undefined
/** The connection was lost. The server does not keep order events for later, so open orders have to load anew. */
let hasMissed = false
let line: SocketLine | undefined
/** The login token that the connection was opened with. */
let token: string | undefined
let silence: ReturnType<typeof setTimeout> | undefined

const scheduler = new ReconnectScheduler(() => (hasDatabase() ? open() : ChatSocketChannel.connect()))

function address() {
  const server = ServerConfig.baseUrl.replace(/^http/, 'ws')
  const name = encodeURIComponent(AppGlobals.currentUser?.username ?? '')
  return `${server}/ws/chat/${name}/?Token=${encodeURIComponent(token ?? '')}`
}

const hasDatabase = () => databaseState.value === 'stored' || databaseState.value === 'memory'
const mayOpen = () =>
  isWanted && hiddenSince === undefined && ConnectivityMonitor.lastResult !== 'none' && hasDatabase()

function open() {
  if (line || !mayOpen() || !login.isAlive()) return
  ChatSocketChannel.state.next('opening')
  token = ApiClient.currentToken()
  line = new SocketLine(address(), { opened, received, ended: lose, renew: openAnew })
  silence = setTimeout(lose, openingPatience)
}

function hangUp() {
  clearTimeout(silence)
  if (!line) return
  line.end()
  line = undefined
  ChatSocketManager.lineClosed()
  ChatOutbox.lineClosed()
  ChatSocketChannel.state.next('closed')
}

function lose() {
  hasMissed = true
  hangUp()
  scheduler.channelInactive()
}

/** Disconnects without a retry: the next event, such as the return of the network, reconnects. */
function rest() {
  hangUp()
  scheduler.channelActive()
}

function openAnew() {
  rest()
  open()
}

async function opened(mine: SocketLine) {
  clearTimeout(silence)
  ChatSocketChannel.state.next('fetching')
  ChatSocketManager.lineOpened(mine)
  ChatOutbox.lineOpened(mine)
  const isFirst = !OfflineWindow.hasBegun()
  try {
    await fetchLists()
    await readOfflineMessage()
  } catch (error) {
    AppLogger.error(error, 'ChatSocketChannel')
    if (line === mine) lose()
    return
  }
  if (line !== mine) return
  scheduler.channelActive()
  ChatSocketChannel.state.next('up')
  listen()
  // Lists and unread counts wait for the first fetch. If it has brought no messages, nothing else tells them.
  if (isFirst) ChatSocketManager.changes.next({ kind: 'offline', count: 0 })
  if (hasMissed) eventBus.fire(new OrderCardEvent(undefined, ''))
  hasMissed = false
}

/** Heartbeat: after a silent minute it asks for missed messages, which also closes gaps. Without an answer it reconnects. */
function listen() {
  clearTimeout(silence)
  silence = setTimeout(() => {
    // While frames are being sent, the socket's worker notices a dead connection.
    if (line?.isSending) return listen()
    silence = setTimeout(openAnew, answerPatience)
    readOfflineMessage().catch((error) => AppLogger.warning(error, 'ChatSocketChannel'))
  }, silencePatience)
}

function received(frame: ChatFrame) {
  // The server has ended an older login. Another window has signed in again since: reconnect with that login.
  const present = ApiClient.currentToken()
  if (frame.ctrl === 'exit' && present && present !== token) return openAnew()
  if (ChatSocketChannel.state.value === 'up') listen()
  if (ChatOutbox.isEcho(frame) || !ChatSocketManager.receiveMessage(frame)) ChatOutbox.receiveAnswer(frame)
  if (frame.ctrl !== 'exit') return
  // The server has ended the session, and would end it again on each new socket.
  isWanted = false
  rest()
}

function onConnectivity(result: ConnectivityResult) {
  if (!isWanted) return
  hasMissed = true
  if (result !== 'none') return openAnew()
  rest()
  showToast('网络未连接~')
}

/** A hidden page finishes sending, then disconnects: push notifications take over. */
function onPause() {
  hiddenSince = Date.now()
  const isDone = (second: number) => second === farewell || (ChatOutbox.isEmpty && ChatSocketManager.isIdle)
  timer(0, 1000).pipe(first(isDone), takeUntil(appLifecycle)).subscribe(rest)
}

function onResume() {
  const isStale = Date.now() - (hiddenSince ?? 0) > farewell * 1000
  hiddenSince = undefined
  if (isStale || !line) openAnew()
}

/** Only the window that has the database open is connected. */
function onDatabase(state: DatabaseState) {
  if (state === 'elsewhere') drop()
  else if (isWanted && hasDatabase()) {
    // The tables may be new and empty: what they lack is fetched only after a reconnect.
    rest()
    ChatSocketChannel.connect()
  }
}

/** A message or a command waits: reconnect now, not at the next scheduled attempt. */
function onWanted() {
  if (!line) openAnew()
}

function drop() {
  rest()
  ChatSocketManager.close()
  ChatOutbox.close()
}

function startListening() {
  if (isListening) return
  isListening = true
  ChatSocketChannel.state.subscribe((state) => AppLogger.info(state, 'ChatSocketChannel'))
  ChatSocketManager.wantLine = onWanted
  if (globalThis.document?.hidden) hiddenSince = Date.now()
  ConnectivityMonitor.changes.subscribe(onConnectivity)
  appLifecycle.subscribe((event) => (event === 'paused' ? onPause() : onResume()))
  databaseState.pipe(skip(1)).subscribe(onDatabase)
  // A user is there: do not let them wait for the next scheduled attempt, which may be ten minutes away. Without `mayOpen`, this would
  // cancel the retries of a database that could not be opened.
  globalThis.window?.addEventListener('pointerdown', () => mayOpen() && onWanted())
  globalThis.window?.addEventListener('beforeunload', (event) => {
    if (databaseState.value === 'memory' && !ChatOutbox.isEmpty) event.preventDefault()
  })
}

/**
 * The chat connection of the signed-in user. It opens and closes by itself as network, visibility and database change: pages do
 * not call it.
 */
export const ChatSocketChannel = {
  state: new BehaviorSubject<ChannelState>('closed'),

  /** Resolves when the phone has fetched all that it missed. Fails if that takes longer than `limit` milliseconds. */
  whenUp: (limit: number): Promise<ChannelState> =>
    within(limit, firstValueFrom(ChatSocketChannel.state.pipe(first((state) => state === 'up')))),

  /** After a login, and when the app starts with a signed-in user. */
  async connect() {
    isWanted = true
    startListening()
    try {
      await ChatDatabase.open()
    } catch (error) {
      AppLogger.error(error, 'ChatSocketChannel.connect')
      // No retry while another window has the database: `onDatabase` hears when it is free.
      if (isWanted && databaseState.value !== 'elsewhere') scheduler.channelInactive()
      return
    }
    if (line) return
    ChatOutbox.start()
    open()
  },

  /** At the end of a session. */
  close() {
    isWanted = false
    drop()
  },
}
