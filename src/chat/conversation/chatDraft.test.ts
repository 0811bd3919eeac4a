/*
 * Checks that a text or photo of a chat's draft is neither lost nor sent twice, through refusals,
 * a failing database and reloads. The tests work on the real draft store and chat tables, and
 * compare the stored messages with what is left in the draft. A reload is imitated by writing a
 * draft whose entries are still leaving, with ids that this window is not sending, and then
 * calling `recover`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { ChatDatabase } from '@/im/database/ChatDatabase'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { prepareChatImage } from '@/im/prepareChatImage'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { DraftStore } from '@/storage/DraftStore'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { chatDraft } from './chatDraft'

vi.mock('@/im/prepareChatImage')

const chat = ChatConversation.of({ username: 'deer' })
const to = { chat, members: [chat, ChatConversation.of({ username: 'fish' })] }
const field = () => chatDraft.text('deer')
const texts = async () => (await ChatMessageDao.chatPage('deer')).map(({ data }) => data)

let accounts = 0

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(SensitiveWordFilter, 'load').mockResolvedValue()
  AppGlobals.currentUser = UserProfile.of({ username: 'fish' })
  // The counter gives each test tables of its own, so no messages are carried over.
  AppGlobals.switchTablesTo(`fish ${accounts++}`)
  DraftStore.forget('fish')
})

const longText = '长'.repeat(5001)

it.each([
  ['is sent', '你好', () => {}, ['你好'], '还有'],
  ['is refused', longText, () => {}, [], `${longText}还有`],
  [
    'finds the phone full',
    '你好',
    async () => {
      const database = await ChatDatabase.open()
      vi.spyOn(database, 'transaction').mockRejectedValue(new Error('database or disk is full'))
    },
    [],
    '你好还有',
  ],
])('keeps a text in the chat or in the field, never in both, when it %s', async (_, text, prepare, sent, left) => {
  await prepare()
  chatDraft.type('deer', text)
  const sending = chatDraft.send(to)
  // A second tap finds nothing to send.
  chatDraft.send(to)
  // Holds before anything is awaited: `send` empties the field at once, which is also why the
  // second tap finds nothing.
  expect(field()).toBe('')
  // Typed while the first text is under way. If that one fails, it returns in front: 你好 and 还有
  // become 你好还有.
  chatDraft.type('deer', '还有')
  await sending
  expect([await texts(), field()]).toEqual([sent, left])
})

it('finds out after a reload which texts were sent', async () => {
  await ChatMessageDao.insertMessage(ChatMessage.of({ msgid: '1', from: 'fish', to: 'deer', cmd: 'one', data: '到了' }))
  const leaving = [
    { msgid: '1', text: '到了' },
    { msgid: '2', text: '没到' },
  ]
  DraftStore.write('chat deer', { text: '，在写', leaving })
  await chatDraft.recover(to)
  // The first call has settled both texts. The second must not put 没到 into the field again.
  await chatDraft.recover(to)
  expect([await texts(), field()]).toEqual([['到了'], '没到，在写'])
})

it('sends the photos that a closed window had left, once each', async () => {
  const photos = ['5', '6'].map((id) => ({
    msgid: `${id}000`,
    photo: { id, kind: 'image', title: id, type: 'image/png', width: 1, height: 1, duration: 0, size: 1 },
  }))
  DraftStore.write('chat deer', { text: '在写', photos })
  vi.spyOn(photoLibrary, 'file').mockResolvedValue(new Blob(['x']))
  const media = { data: new Uint8Array(1), thumbnail: { data: new Uint8Array(1), width: 1, height: 1 } }
  vi.mocked(prepareChatImage).mockResolvedValue(media)
  // `recoverAll` looks the chat up among the contacts and skips it if it is not there.
  await ChatContactDao.upsertOne(chat)
  // Both find the same photos. Whichever comes first marks their ids as being sent before it
  // waits, so the other leaves them alone.
  await Promise.all([chatDraft.recoverAll(), chatDraft.recover(to)])
  // `recover` does not wait for the photos, so the draft is polled until they are gone from it.
  await expect.poll(() => DraftStore.read('chat deer')).toMatchObject({ text: '在写', photos: [] })
  await chatDraft.recover(to)
  expect((await ChatMessageDao.chatPage('deer')).map(({ msgid }) => msgid).toSorted()).toEqual(['5000', '6000'])
  expect(prepareChatImage).toHaveBeenCalledTimes(2)
})
