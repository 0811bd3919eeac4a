import { TestPhone } from '@server/chat/testPhone'
import { startTestServer, Visitor } from '@server/testing'
import { expect, onTestFinished, vi } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { ChatSocketChannel } from './ChatSocketChannel'
import { type ChatChange, ChatSocketManager } from './ChatSocketManager'
import { chatSession } from './chatSession'

/** Quiet accounts: they have no orders, friends or messages before a test. */
export const me = '100000306'
export const friend = '100000308'
export const third = '100000212'

globalThis.WebSocket = (await import('ws' as string)).WebSocket
/** Node has no screen, and pictures in chats are fitted into it. */
vi.spyOn(ScreenMetrics, 'screenWidth', 'get').mockReturnValue(375)

let phones = 0
let token: string | undefined
ApiClient.currentToken = () => token

/** For tests: starts a server, and connects this app to it. */
export async function startTestChat() {
  const { server, address } = await startTestServer()
  PreferencesStore.putString('HANDLEINPUTIP', address)
  const heard: ChatChange[] = []
  const listening = ChatSocketManager.changes.subscribe((change) => heard.push(change))

  /** Logs in and connects. `tables` names the phone's tables, to use them again: by default they are new. */
  const signIn = async (username = me, tables = `${username} ${phones++}`) => {
    chatSession.end()
    const visitor = new Visitor(address)
    await visitor.login(username)
    const { Token } = Object.fromEntries(visitor.cookie.split('; ').map((pair) => pair.split('=')))
    token = Token
    AppGlobals.currentUser = UserProfile.of({ username, nickname: '方圆' })
    AppGlobals.switchTablesTo(tables)
    chatSession.start({ isLogin: true })
    await vi.waitFor(() => expect(ChatSocketChannel.state.value).toBe('up'), 5000)
  }
  const signOut = () => {
    chatSession.end()
    AppGlobals.currentUser = undefined
  }
  onTestFinished(() => {
    signOut()
    listening.unsubscribe()
  })

  /** The phone of another user, which shows its raw frames. */
  const phoneOf = async (username: string) => {
    const visitor = new Visitor(address)
    await visitor.login(username)
    return TestPhone.open(address, visitor)
  }
  return { server, heard, signIn, signOut, phoneOf }
}
