/*
 * Stores contacts through `ChatContactDao` and reads them back, to pin down how an update treats a
 * row that exists, and which rows the lists and searches return. Before each test the same user is
 * signed in on tables with a new name, so that rows of one test do not show up in the next.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { chatTimeNow } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { ChatContactDao } from './ChatContactDao'
import { ChatDatabase } from './ChatDatabase'

let accounts = 0

beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '100000301' })
  AppGlobals.switchTablesTo(`contacts${accounts++}`)
})

const contact = (username: string, values: Partial<ChatConversation> = {}) =>
  ChatConversation.of({ username, last_send_tm: '', ...values })

const store = async (...statements: Parameters<typeof ChatContactDao.upsertStatement>[]) =>
  (await ChatDatabase.open()).transaction(statements.map((given) => ChatContactDao.upsertStatement(...given)))

describe('a contact that is known already', () => {
  // Columns: the change, the incoming relation, the stored one, the result. Merging joins bits, 1
  // | 2 = 3, but a stored 2 is an open request and ignores 32. 1024 only says that a group is
  // shared: it yields to 3 and is taken on 0. Replacing puts 32 over 3 but ignores 0, and filling
  // leaves relations alone.
  it.each([
    ['merge', 2, 1, 3],
    ['merge', 32, 2, 2],
    ['merge', 1024, 3, 3],
    ['merge', 1024, 0, 1024],
    ['replace', 32, 3, 32],
    ['replace', 1024, 3, 3],
    ['replace', 0, 3, 3],
    ['fill', 2, 32, 32],
  ] as const)('takes the relation by %s: %i on %i gives %i', async (change, relation, before, after) => {
    await store([contact('a', { relation: before })], [contact('a', { relation }), change])
    expect(await ChatContactDao.findByUsername('a')).toMatchObject({ relation: after })
  })

  it('keeps fields that an update leaves blank, and what the user has set', async () => {
    await store([contact('a', { nickname: '林见鹿', last_send_tm: '2026-06-15 14:32:07' })])
    // None of the changes assigns `disturb`, so the setting outlives both updates below.
    await ChatContactDao.setDisturb('a', 1)
    await ChatContactDao.upsertOne(contact('a', { nickname: '', photo_url: 'a.jpg' }))
    await store([contact('a', { nickname: '旧名' }), 'fill'])
    expect(await ChatContactDao.findByUsername('a')).toMatchObject({
      nickname: '林见鹿',
      photo_url: 'a.jpg',
      disturb: 1,
      last_send_tm: '2026-06-15 14:32:07',
    })
  })
})

it('makes the row of a new chat partner once', async () => {
  const user = UserProfile.of({ username: 'a', nickname: '林见鹿', is_show_camerist: '1' })
  expect(await ChatContactDao.ensureOwnRow(user)).toMatchObject({ username: 'a', user_type: '1', relation: 0 })
  await ChatContactDao.upsertOne(contact('a', { relation: 3 }))
  // Now the row exists: `fill` leaves its relation alone, and `returning` hands back the stored 3.
  expect(await ChatContactDao.ensureOwnRow(user)).toMatchObject({ relation: 3 })
})

it('finds the members of a group by their whole user names, in their order', async () => {
  const others = ['100', '1001', '1002'].map((name) => contact(name))
  // Listed against the order of insertion and of the names, so only the place in `members` can
  // give the expected order. `100` begins both names, but is no member.
  await ChatContactDao.upsertAll([...others, contact('g1', { user_type: '2', members: '1002,1001' })])
  const names = async (...given: Parameters<typeof ChatContactDao.listGroupMembers>) =>
    (await ChatContactDao.listGroupMembers(...given)).map(({ username }) => username)
  expect(await names('g1')).toEqual(['g1', '1002', '1001'])
  expect(await names('g1', { includeGroup: false })).toEqual(['1002', '1001'])
  expect(await names('100')).toEqual([])
})

it('keeps a user blocked who was unblocked and blocked again at once', async () => {
  await ChatContactDao.upsertOne(contact('a', { shield: 1 }))
  // Both calls start before either has finished. As each is a single statement, the later one
  // wins.
  await Promise.all([ChatContactDao.setShield('a', 0), ChatContactDao.setShield('a', 1)])
  expect(await ChatContactDao.findByUsername('a')).toMatchObject({ shield: 1 })
})

it('finds people by a part of their name, and knows no wildcards', async () => {
  await ChatContactDao.upsertAll([contact('a', { nickname: '50%' }), contact('b', { nickname: "O'Brien 500" })])
  const find = async (key: string) => (await ChatContactDao.searchByNickname(key)).map(({ username }) => username)
  // With `like`, `0%` would also find the 500 and `_` would find everybody; `instr` takes both
  // literally.
  expect(await find('0%')).toEqual(['a'])
  expect(await find("o'b")).toEqual(['b'])
  expect(await find('_')).toEqual([])
})

it('lists the chats of the last months, without the groups that the user has left', async () => {
  const now = { last_send_tm: chatTimeNow() }
  // Each row tests one condition: `old` is past six months, `silent` has a blank time, which sorts
  // before every date, and `member` only shares a group. The members of `left` include 1000003011,
  // which merely begins with the user's own 100000301.
  await ChatContactDao.upsertAll([
    contact('old', { relation: 32, last_send_tm: '2020-01-01 10:00:00' }),
    contact('silent', { relation: 3 }),
    contact('member', { relation: 1024, ...now }),
    contact('partner', { relation: 32, ...now }),
    contact('pinned', { relation: 3, isTop: 1, ...now }),
    contact('left', { relation: 512, user_type: '2', members: '1000003011,201', ...now }),
    contact('group', { relation: 512, user_type: '2', members: '201,100000301', last_send_tm: '2090-01-01 10:00:00' }),
  ])
  const names = (contacts: ChatConversation[]) => contacts.map(({ username }) => username)
  expect(names(await ChatContactDao.listRecentContacts())).toEqual(['pinned', 'group', 'partner'])
  expect(names(await ChatContactDao.listGroups())).toEqual(['group'])
})

it('stores nothing in the tables of the next account', async () => {
  const storing = ChatContactDao.upsertOne(contact('a'))
  // `upsertAll` is still waiting for the database here, and builds its statements only afterwards.
  // It must fail, or the contact would land in the new account's table.
  AppGlobals.switchTablesTo(`contacts${accounts++}`)
  await expect(storing).rejects.toThrow()
  expect(await ChatContactDao.findByUsername('a')).toBeUndefined()
})
