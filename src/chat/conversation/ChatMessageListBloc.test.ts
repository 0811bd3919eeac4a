/*
 * Stores numbered messages, opens a bloc on them, then stores more and sends an `offline` change,
 * which makes the bloc compare its list with the tables. The tests read the msgids back from the
 * state as numbers. The bloc orders msgids as strings, which agrees with the order of the numbers
 * here because all have three digits.
 */
import { expect, it, vi } from 'vitest'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { ChatMessageListBloc, MessagesState } from './ChatMessageListBloc'

const messageOf = (number: number) =>
  ChatMessage.of({ msgtype: '1', msgid: String(number), from: 'deer', to: 'fish', data: '' })

it.each([{ missed: 40 }, { missed: 40, found: '110' }, { missed: 700 }])(
  'shows an open chat without a gap when messages between those on screen were missed: %o',
  async (given) => {
    const { missed, found } = given
    AppGlobals.currentUser = UserProfile.of({ username: 'fish' })
    AppGlobals.switchTablesTo(JSON.stringify(given))
    const all = Array.from({ length: missed }, (_, place) => 100 + place)
    // Written while the phone was offline.
    const isHere = (number: number) => number % 10 === 0
    await ChatMessageDao.insertMessages(all.filter(isHere).map(messageOf))
    const bloc = new ChatMessageListBloc('deer', found)
    const shown = () =>
      bloc.state instanceof MessagesState ? bloc.state.messages.map(({ msgid }) => Number(msgid)) : []
    // The constructor starts a load that ends later. If the other messages were stored before it
    // had read its page, it would find them at once, and no gap would arise.
    await vi.waitFor(() => expect(shown()).not.toEqual([]))

    const [first = 0] = shown()
    await ChatMessageDao.insertMessages(all.filter((number) => !isHere(number)).map(messageOf))
    ChatSocketManager.changes.next({ kind: 'offline', count: missed })
    // A part opened at a found message lacks what follows its last one, so newer pages are asked
    // for until the end is reached. Once the newest is there, `loadMore` returns without reading.
    await vi.waitFor(async () => {
      await bloc.loadMore('newer')
      expect(shown()).toEqual(all.filter((number) => number >= first))
    })
    bloc.close()
  },
)

it('keeps a long chat on screen when a message was missed, also one above the first', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: 'fish' })
  AppGlobals.switchTablesTo('long')
  const [missed = 0, ...all] = Array.from({ length: 600 }, (_, place) => 100 + place)
  await ChatMessageDao.insertMessages(all.map(messageOf))
  const bloc = new ChatMessageListBloc('deer')
  const shown = () => (bloc.state instanceof MessagesState ? bloc.state.messages.map(({ msgid }) => Number(msgid)) : [])
  await vi.waitFor(() => expect(shown()).not.toEqual([]))
  // The last of these finds nothing older.
  for (let pages = 0; pages < 31; pages++) await bloc.loadMore('older')
  expect(shown()).toEqual(all)

  // The empty page has set `hasOldest`, so the bloc now reads from the start of the chat.
  // Otherwise it would ask for messages newer than 101, and 100 would stay out.
  await ChatMessageDao.insertMessages([messageOf(missed)])
  ChatSocketManager.changes.next({ kind: 'offline', count: 1 })
  await vi.waitFor(() => expect(shown()).toEqual([missed, ...all]))
  bloc.close()
})
