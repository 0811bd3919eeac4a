import { beforeEach, expect, it, vi } from 'vitest'
import { ChatDatabase } from '@/im/database/ChatDatabase'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { DraftStore } from '@/storage/DraftStore'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { chatDraft } from './chatDraft'

const chat = ChatConversation.of({ username: 'deer' })
const to = { chat, members: [chat, ChatConversation.of({ username: 'fish' })] }
const field = () => chatDraft.text('deer')
const texts = async () => (await ChatMessageDao.chatPage('deer')).map(({ data }) => data)

let accounts = 0

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(SensitiveWordFilter, 'load').mockResolvedValue()
  AppGlobals.currentUser = UserProfile.of({ username: 'fish' })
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
  expect(field()).toBe('')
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
  await chatDraft.recover('deer')
  await chatDraft.recover('deer')
  expect([await texts(), field()]).toEqual([['到了'], '没到，在写'])
})
