/*
 * Feeds incoming frames to the chat code and checks what reaches the tables, the unread counts,
 * the sounds and the list of acknowledged ids. Many tests start a test server, sign in the user
 * and let other phones talk to it; their frames arrive in the background, so the checks poll with
 * vi.waitFor. The others hand frames straight to dealWithReceiveMessage and must first set the
 * current user and switch to tables of their own. The second argument there is true for a batch
 * that was missed offline.
 */
import { announceOrder } from '@server/orders/orderCards'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { Relation } from '@/agreed/Relation'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { type ChatMessage, chatTimeNow } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { ChatMessageSender } from './ChatMessageSender'
import { ChatOutbox } from './ChatOutbox'
import { ChatSocketManager } from './ChatSocketManager'
import { chatSession } from './chatSession'
import { chatSounds } from './chatSounds'
import { ChatBlobDao } from './database/ChatBlobDao'
import { ChatContactDao } from './database/ChatContactDao'
import { ChatMessageDao } from './database/ChatMessageDao'
import { friendRequestList, sessionList } from './database/chatQueries'
import { InteractionNoticeDao } from './database/InteractionNoticeDao'
import { dealWithReceiveMessage } from './dealWithReceiveMessage'
import { fetchLists } from './fetchLists'
import { acceptFriendRequest, changeGroupMembers } from './friendCommands'
import { OfflineWindow } from './OfflineWindow'
import { PushService } from './PushService'
import { friend, me, startTestChat, third } from './startTestChat'
import { readUnread } from './unreadCounts'

/**
 * The spies record calls and leave the methods in place. They are shared by all tests here, so
 * counts such as toHaveBeenCalledOnce hold only because the calls are cleared after each test.
 */
const sounds = {
  chat: vi.spyOn(chatSounds, 'playChatSound'),
  notify: vi.spyOn(chatSounds, 'playNotifySound'),
}
afterEach(() => {
  // Messages in the open chat are stored as read, so a chat left open would change the unread
  // counts of the next test.
  AppGlobals.currentChatUser = undefined
  vi.clearAllMocks()
})

const person = (username: string, values: Partial<ChatConversation> = {}) =>
  ChatConversation.of({ username, ...values })
const group = (gid: string) => person(gid, { user_type: '2' })

/**
 * Takes the same way as a message typed by the user: build, then outbox. The returned message
 * carries the msgid under which it is stored.
 */
async function write(text: string, chat: ChatConversation) {
  const outgoing = await ChatMessageSender.build(chat, [person(me)], { msgtype: '1', text })
  await ChatOutbox.send(outgoing)
  return outgoing.message
}

const today = () => chatTimeNow().slice(0, 10)

/**
 * One line holds the text, isRead and sendStatu: '在吗 1 2' is read and went through, while the
 * refused message below ends in 3.
 */
const summary = (messages: ChatMessage[]) =>
  messages.map(({ data, isRead, sendStatu }) => `${data} ${isRead} ${sendStatu}`)
/**
 * The page starts with the newest message, so index 0 is the last one written.
 */
const chat = async (chatId: string) => summary(await ChatMessageDao.chatPage(chatId))
/**
 * Each chat with its number of unread messages, and its relation: a friend (3), has asked to be one (2). A group has its
 * members there.
 */
const chats = async () =>
  (await sessionList()).map(({ contact: { username, relation, members }, count }) =>
    [username, count, members ?? relation & Relation.friends].join(' '),
  )

it('stores an own message once, though its acknowledgement and a copy arrive', async () => {
  const { signIn, heard } = await startTestChat()
  await signIn(me, 'phone')
  const { msgid } = await write('在吗', person(friend))
  await vi.waitFor(async () => expect(await chat(friend)).toEqual(['在吗 1 2']))
  // Signing in again with the same table name returns to the stored messages, so a second copy
  // would show up as a second row.
  await signIn(me, 'phone')
  expect(await chat(friend)).toEqual(['在吗 1 2'])
  // Listeners, too, must hear of the message once, not again for the acknowledgement or the copy.
  expect(heard.filter((change) => change.kind === 'message' && change.message.msgid === msgid)).toHaveLength(1)
})

it('stores everything that was missed offline, in silence, and changes nothing when it comes again', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const [theirs, others] = await Promise.all([phoneOf(friend), phoneOf(third)])
  // The picture's bytes travel as a string with one character per byte. Further down they must
  // come back as 0x80 and 0xff, not as their UTF-8 encoding.
  const picture = { cmd: 'one', to: me, msgtype: '2', data: '\x80\xff', other1: '168#,@126' }
  await theirs.ask(picture)
  // The sender is a number instead of a text. The frame must neither stop the rest of the batch
  // nor add a chat to the list.
  server.chat.send(me, { ctrl: 'one', from: 5, to: me, msgtype: '1', data: 'unreadable' })
  await theirs.ask({ cmd: 'askf', to: me, data: '我是宋晚' })
  const { gid } = await others.ask({ cmd: 'addg', gname: '周末', members: [me, friend] })
  await others.ask({ cmd: 'group', to: gid, msgtype: '1', data: '几点？' })

  await signIn(me, 'away')
  // The group's 2 are the line about its creation and the question. The friend's first 2 are the
  // picture and the request; the second 2 is the relation of someone who has asked.
  expect(await chats()).toEqual([`${gid} 2 ${third},${me},${friend}`, `${friend} 2 2`])
  // With the newest first, the last element is the oldest message, which is the picture.
  const [message] = (await ChatMessageDao.chatPage(friend)).slice(-1)
  expect(await ChatBlobDao.loadMedia(message?.msgid as string)).toEqual(new Uint8Array([0x80, 0xff]))

  const [request] = await friendRequestList()
  if (request) await acceptFriendRequest(request)
  await ChatMessageDao.markRead()
  await others.ask({ cmd: 'adx', to: gid, members: [{ uid: friend, op: 'del' }] })
  // After the acceptance the relation is 3, everything is read, and the removed member is gone
  // from the group.
  const settled = [`${gid} 0 ${third},${me}`, `${friend} 0 3`]
  await vi.waitFor(async () => expect(await chats()).toEqual(settled))
  // The same tables are opened once more. Whatever the server sends again must not raise a count
  // or undo the acceptance or the removal.
  await signIn(me, 'away')
  expect(await chats()).toEqual(settled)
  expect(sounds.notify).not.toHaveBeenCalled()
})

it('plays a sound for new messages, and marks those in the open chat as read', async () => {
  const { signIn, phoneOf } = await startTestChat()
  const [theirs, others] = await Promise.all([phoneOf(friend), phoneOf(third)])
  const { gid } = await theirs.ask({ cmd: 'addg', gname: '周末', members: [me, third] })
  await signIn()
  AppGlobals.currentChatUser = person(friend)
  await theirs.ask({ cmd: 'one', to: me, msgtype: '1', data: '在吗' })
  // The open chat has its own sound, and the other chats use the notify sound. Waiting for each
  // sound before going on makes sure that the frame was handled while this chat was open.
  await vi.waitFor(() => expect(sounds.chat).toHaveBeenCalledOnce())
  await theirs.ask({ cmd: 'group', to: gid, msgtype: '1', data: '大家好' })
  await vi.waitFor(() => expect(sounds.notify).toHaveBeenCalledOnce())
  expect(await chat(friend)).toEqual(['在吗 1 2'])
  expect(await chat(gid)).toContain('大家好 0 2')
  // A picture covers the chat.
  AppGlobals.currentChatUser = undefined
  await theirs.ask({ cmd: 'one', to: me, msgtype: '1', data: '看' })
  await vi.waitFor(async () => expect(await chat(friend)).toEqual(['看 0 2', '在吗 1 2']))
  // The result is the number of messages that changed: '看' was unread, '在吗' was read already.
  expect(await ChatMessageDao.markChatRead(friend)).toBe(1)

  await ChatContactDao.setShield(friend, 1)
  await theirs.ask({ cmd: 'one', to: me, msgtype: '1', data: '喂' })
  // This message is sent after the blocked one. Once it is stored, the blocked one has had its
  // turn, so its absence below means that it was dropped and not merely late.
  await others.ask({ cmd: 'group', to: gid, msgtype: '1', data: '再见' })
  await vi.waitFor(async () => expect(await chat(gid)).toContain('再见 0 2'))
  // Still '看' and '在吗' alone; '喂' was not stored.
  expect(await chat(friend)).toHaveLength(2)
})

it('drops messages and notices of a blocked user, except in the group of an order', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const [theirs, others] = await Promise.all([phoneOf(friend), phoneOf(third)])
  const say = (phone: typeof theirs, to: string, data: string) => phone.ask({ cmd: 'group', to, msgtype: '1', data })
  const makeGroup = async (gname: string) => (await theirs.ask({ cmd: 'addg', gname, members: [me, third] })).gid
  // This group exists before the block, the next one is created during it, and a third is created
  // while the user is offline. The three cases end differently.
  const before = await makeGroup('以前')
  const tables = `blocking ${Date.now()}`
  await signIn(me, tables)
  await ChatContactDao.setShield(friend, 1)

  const live = await makeGroup('现在')
  for (const gid of [before, live]) {
    await say(theirs, gid, '是我')
    await say(others, gid, '谁？')
  }
  const like = { from_username: friend, from_nickname: '宋晚', nid: 'w1', nid_type: '1' }
  for (const ctrl of ['like', 'focus', 'comment', 'at']) server.chat.send(me, { ctrl, data: like })
  const order = server.store.tables.orders.all()[0]
  if (!order) throw new Error('The demo data have no order')
  // The blocked user becomes the photographer of the user's own order. The group created with this
  // order_id is the exception in which the messages must get through.
  server.store.tables.orders.put({ ...order, id: 'shoot', customer: me, photographer: friend })
  const { gid: shoot } = await theirs.ask({ cmd: 'addg', gname: '拍摄', members: [], order_id: 'shoot' })
  await say(theirs, shoot, '九点见')
  // The order group's message is sent last, so its arrival shows that the earlier frames have been
  // handled.
  await vi.waitFor(async () => expect(await chat(shoot)).toContain('九点见 0 2'))
  // The older group keeps its invitation and the other member's question, without the blocked
  // user's '是我'. Sorting makes the check independent of the order of the two rows.
  expect((await chat(before)).toSorted()).toEqual([expect.stringContaining('邀请你加入了《以前》'), '谁？ 0 2'])
  // A group created by a blocked user stays silent as a whole: even the question of the member who
  // is not blocked is missing.
  expect(await chat(live)).toEqual([])

  chatSession.end()
  const away = await makeGroup('不在的时候')
  await say(others, away, '谁？')
  await signIn(me, tables)
  const listed = async () => (await sessionList()).map(({ contact }) => contact.nickname)
  // The two groups created during the block are not listed. The blocked user still is, because the
  // list query hides a shielded contact only if it is a group.
  expect(await listed()).toEqual(['拍摄', '以前', '宋晚'])
  // The like, follow, comment and mention sent above add nothing to the count of notices.
  expect((await readUnread()).tabs[1]).toBe(0)
  await ChatContactDao.setShield(friend, 0)
  // Unblocking brings both groups back, so they were stored during the block and only hidden.
  expect(await listed()).toEqual(expect.arrayContaining(['现在', '不在的时候']))
  await say(theirs, live, '对不起')
  // Only the new message is there. What was dropped during the block does not come back.
  await vi.waitFor(async () => expect(await chat(live)).toEqual(['对不起 0 2']))
})

it('does not acknowledge messages of a blocked user', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo(`unheard ${Date.now()}`)
  await ChatContactDao.upsertOne(person(friend))
  await ChatContactDao.setShield(friend, 1)
  const said = (msgid: string, from: string) => ({ ctrl: 'one', msgtype: '1', msgid, from, to: me, data: '喂' })
  const { received, changes } = await dealWithReceiveMessage([said('40', friend), said('41', third)], false)
  // Just the message of the other sender is acknowledged and reported as a change. The blocked one
  // leaves its id in OfflineWindow instead.
  expect(received).toEqual(['41'])
  expect(changes).toHaveLength(1)
  expect(OfflineWindow.has('40')).toBe(true)
})

it('keeps a friend request that was missed offline when the server’s lists name friends alone', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo(`asked ${Date.now()}`)
  const asking = vi.spyOn(ChatSocketManager, 'sendBusinessMessage')
  // The answer to 'lista' is empty, and other commands get a friend list with third alone. The
  // friend who asks is in neither.
  asking.mockImplementation(async ({ cmd }) => (cmd === 'lista' ? {} : { friends: [{ username: third, relation: 3 }] }))
  onTestFinished(() => asking.mockRestore())
  const sent = (msgid: string, from: string) => {
    // The time is in seconds, one hour ago, so both requests are older than the list that is
    // fetched after them.
    const send_tm = String(Date.now() / 1000 - 3600)
    return { ctrl: 'askf', msgtype: '1', msgid, from, to: me, data: '你好', friend: { username: from }, send_tm }
  }
  await fetchLists()
  await dealWithReceiveMessage([sent('60', friend), sent('61', third)], true)
  // The second list does not name friend, whose open request must survive this. The user third is
  // named as a friend and must not fall back to someone who has asked.
  await fetchLists()
  expect((await friendRequestList()).map(({ contact }) => contact.username)).toEqual([friend])
  expect((await ChatContactDao.listFriends()).map(({ username }) => username)).toEqual([third])
})

it('keeps a group that is created while the server’s list, which lacks it, is being stored', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo('listed')
  const now = Date.now() / 1000
  const members = [friend, me].map((username) => ({ username, nickname: username }))
  // The group is created one second after the time that the server gives its list, now + 1 against
  // now. Its absence from the list is thus no sign that it was dissolved.
  const made = { ctrl: 'addg', msgid: '70', from: friend, gid: 'g1', members, send_tm: String(now + 1) }
  let making: Promise<unknown> | undefined
  const asking = vi.spyOn(ChatSocketManager, 'sendBusinessMessage').mockImplementation(async ({ cmd }) => {
    if (cmd !== 'lista') return {}
    // The timer lets the list's answer return first. The frame is then handled while that answer
    // is being stored.
    making = new Promise((resolve) => setTimeout(resolve)).then(() => dealWithReceiveMessage([made], false))
    return { gall: [], send_tm: String(now) }
  })
  // The tables are busy: they answer after the frame has been handled, if it has come.
  const reading = vi.spyOn(ChatContactDao, 'listBlocked').mockImplementation(async () => {
    // Holds the storing back until the frame is through. If no frame is on its way yet, making is
    // undefined and the wait ends at once.
    await making
    return []
  })
  onTestFinished(() => {
    asking.mockRestore()
    reading.mockRestore()
  })
  await fetchLists()
  await making
  expect((await ChatContactDao.listGroups()).map(({ username }) => username)).toEqual(['g1'])
})

it('subscribes a new photographer to the push messages for photographers at once', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo('decided')
  const setTags = vi.spyOn(PushService, 'setTags').mockResolvedValue()
  const decided = (msgid: string, type: string) => ({ ctrl: 'system', msgid, data: { type, content: '' } })
  await dealWithReceiveMessage([decided('50', '2')], false)
  expect(setTags).not.toHaveBeenCalled()
  // Type '1' must subscribe even from a batch missed offline, whereas type '2' above must not.
  await dealWithReceiveMessage([decided('51', '1')], true)
  expect(setTags).toHaveBeenCalledExactlyOnceWith(['all', 'camerist'])
})

it('marks an old message as read if it comes after clearly newer ones were read, and no other', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo(`again ${Date.now()}`)
  const said = (seconds: number, from = friend) => {
    // Ids grow with the time: the seconds followed by six zeros. The order by id is therefore the
    // order of sending.
    const send_tm = String(1_781_505_000 + seconds)
    return { ctrl: 'one', msgtype: '1', msgid: `${send_tm}000000`, from, to: me, data: String(seconds), send_tm }
  }
  await dealWithReceiveMessage([said(300)], false)
  await ChatMessageDao.markRead()
  // The message at 300 has been read. The one at 100 is 200 seconds older and becomes read; the
  // one at 270 is only 30 seconds older and stays unread, like the newer one at 400. The 101
  // belongs to another chat, where nothing was read.
  await dealWithReceiveMessage([said(100), said(270), said(400), said(101, third)], true)
  expect(await chat(friend)).toEqual(['400 0 2', '300 1 2', '270 0 2', '100 1 2'])
  expect(await chat(third)).toEqual(['101 0 2'])
})

it('learns what the user has answered on another phone, and which requests were accepted there', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const [theirs, others, own] = await Promise.all([phoneOf(friend), phoneOf(third), phoneOf(me)])
  const { gid } = await others.ask({ cmd: 'addg', gname: '周末', members: [me, friend] })
  const tables = `answered ${Date.now()}`
  await signIn(me, tables)
  let count = 0
  // Several messages can fall into one millisecond. The counter keeps their ids distinct and
  // rising.
  const say = (phone: typeof own, cmd: string, to: string, data: string) =>
    phone.ask({ cmd, to, msgtype: '1', data, msgid: String(Date.now() * 1000 + count++) })
  const card = { ctrl: 'one', msgtype: '9', from: friend, to: me, data: { order_id: '1', status: '3' } }
  const askAll = async () => {
    server.chat.send(me, card)
    await say(theirs, 'one', me, '在吗')
    await say(others, 'group', gid, '几点？')
    await say(others, 'one', me, '喂')
  }
  const answerAll = async () => {
    await say(own, 'one', friend, '在')
    await say(own, 'group', gid, '九点')
    await say(theirs, 'one', me, '好')
  }
  const counts = async () => (await readUnread()).tabs
  await askAll()
  // The 5 are the line about the new group, the card and three texts. The last number stands for
  // the order card.
  await vi.waitFor(async () => expect(await counts()).toEqual([5, 0, 1]))
  await answerAll()
  // An answer from the other phone marks the chat up to there as read, which settles the friend's
  // chat with its card and the group. Left are '喂', which nobody answered, and '好', which came
  // after the answer.
  await vi.waitFor(async () => expect(await counts()).toEqual([2, 0, 0]))
  await askAll()
  chatSession.end()
  await answerAll()
  await signIn(me, tables)
  // The same exchange, now missed offline: two unanswered '喂' and the latest '好' make 3.
  expect(await counts()).toEqual([3, 0, 0])

  await others.ask({ cmd: 'askf', to: me, data: '我是程小北' })
  await vi.waitFor(async () => expect(await friendRequestList()).toHaveLength(1))
  await own.ask({ cmd: 'acceptf', to: third })
  await vi.waitFor(async () => expect(await friendRequestList()).toEqual([]))
  expect((await ChatContactDao.listFriends()).map(({ username }) => username)).toEqual([third])
  // Accepting on the other phone also settles the chat with the new friend, so only '好' remains.
  expect(await counts()).toEqual([1, 0, 0])
  await own.ask({ cmd: 'deletef', to: third })
  await vi.waitFor(async () => expect(await ChatContactDao.listFriends()).toEqual([]))
})

it('plays no sound for the user’s own step in an order', async () => {
  const { server, signIn } = await startTestChat()
  await signIn()
  // The frame itself says isRead: 1. The card is stored, but raises no count and makes no sound.
  const card = { ctrl: 'one', msgtype: '9', from: friend, to: me, data: { order_id: '1', status: '5' }, isRead: 1 }
  server.chat.send(me, card)
  await vi.waitFor(async () => expect(await chat(friend)).toHaveLength(1))
  expect((await readUnread()).tabs).toEqual([0, 0, 0])
  expect(sounds.notify).not.toHaveBeenCalled()
})

it('returns the id of a new group, and writes a line for each new member', async () => {
  const { signIn, phoneOf } = await startTestChat()
  const guest = await phoneOf(friend)
  await signIn()
  const { gid } = await changeGroupMembers([person(me), person(third)], { name: '周末' })
  expect(await chat(gid)).toEqual(['你邀请程小北加入了《周末》群聊 1 2'])
  const newcomers = [friend, '100000304', '100000305'].map((username) => person(username, { op: 'add' }))
  expect(await changeGroupMembers(newcomers, { groupId: gid })).toMatchObject({ gid })
  // One call adds three members but writes three lines. They appear in reverse, because the page
  // starts with the newest.
  expect((await chat(gid)).slice(0, 3)).toEqual([
    '你邀请"米粒妈妈和她的大耳朵小狗"加入了群聊 1 2',
    '你邀请"唐果"加入了群聊 1 2',
    '你邀请"宋晚"加入了群聊 1 2',
  ])
  // The list begins with the group itself, followed by the members in the order in which they
  // joined.
  expect((await ChatContactDao.listGroupMembers(gid)).map(({ username }) => username)).toEqual([
    ...[gid, me, third, friend],
    ...['100000304', '100000305'],
  ])
  await guest.next(({ ctrl }) => ctrl === 'adx')
})

it('writes the line of a new group also when a member joins in the same batch', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo('joining')
  const members = [friend, me].map((username) => ({ username, nickname: username }))
  // Answers any question to the server with the two original members, so the one who joins is
  // known from the second frame alone.
  const asking = vi.spyOn(ChatSocketManager, 'sendBusinessMessage').mockResolvedValue({ gid: 'g1', members })
  onTestFinished(() => asking.mockRestore())
  const frame = { gid: 'g1', from: friend, send_tm: String(Date.now() / 1000) }
  const made = { ...frame, ctrl: 'addg', msgid: '10', members }
  const joined = { ...frame, ctrl: 'adx', msgid: '20', members: [{ username: third, op: 'add' }] }
  await dealWithReceiveMessage([made, joined], false)
  // One line for the creation and one for the member who joined. Neither may replace the other,
  // though both are handled in one batch.
  expect(await chat('g1')).toHaveLength(2)
})

it('names the creator of a group, not its owner', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo('made')
  // The user comes first in the member list although the frame is from friend. The line must take
  // its name from the sender, not from the first member.
  const members = [me, friend].map((username) => ({ username, nickname: username }))
  const made = { ctrl: 'addg', msgid: '30', from: friend, gid: 'g1', members, send_tm: String(Date.now() / 1000) }
  const { changes } = await dealWithReceiveMessage([made], false)
  expect(await chat('g1')).toEqual([`"${friend}"邀请你加入了群聊 0 2`])
  expect(changes.map(({ kind }) => kind)).toEqual(['message', 'frame'])
  expect(sounds.notify).toHaveBeenCalledOnce()
})

it('refuses a message to a group that the user was removed from, and does not send it again', async () => {
  const { signIn, phoneOf, heard } = await startTestChat()
  const owner = await phoneOf(friend)
  const { gid } = await owner.ask({ cmd: 'addg', gname: '周末', members: [me] })
  await signIn()
  await owner.ask({ cmd: 'adx', to: gid, members: [{ uid: me, op: 'del' }] })
  // Waiting for this line makes sure that the removal is stored before the user writes.
  await vi.waitFor(async () => expect((await chat(gid))[0]).toBe('"宋晚"将你移出了群聊 1 2'))
  await write('等等我', group(gid))
  await vi.waitFor(async () => expect((await chat(gid))[0]).toBe('等等我 1 3'))
  expect(heard).toContainEqual(expect.objectContaining({ kind: 'status', reason: '你已不在当前聊天成员中!' }))
  await signIn()
  // Signing in again must not send the refused message a second time. The owner's phone has
  // recorded every frame it got, and none is a group message.
  expect(owner.frames.filter(({ ctrl }) => ctrl === 'group')).toEqual([])
})

it('gives both sides of an order its card, its notice and each other, and tells open pages each time', async () => {
  const { server, signIn } = await startTestChat()
  const told: OrderCardEvent[] = []
  const listening = eventBus.on(OrderCardEvent).subscribe((event) => told.push(event))
  onTestFinished(() => listening.unsubscribe())
  const card = {
    ctrl: 'one',
    msgtype: '9',
    from: me,
    to: friend,
    from_nickname: '方圆',
    from_photo: 'a.jpg',
    to_info: { username: friend, nickname: '宋晚', photo_url: 'b.jpg' },
    data: { order_id: '1', title: '海边, 写真', status: '8' },
  }
  // The same card goes to both sides. For its sender the partner comes from to_info, and for its
  // receiver from from_nickname and from_photo.
  for (const [username, other, nickname, img] of [
    [me, friend, '宋晚', 'b.jpg'],
    [friend, me, '方圆', 'a.jpg'],
  ] as const) {
    await signIn(username)
    server.chat.send(username, card)
    await vi.waitFor(async () => expect(await chat(other)).toHaveLength(1))
    expect(await ChatContactDao.findByUsername(other)).toMatchObject({ relation: Relation.order })
    // One of the two has earlier orders.
    const newest = [(await ChatMessageDao.orderMessages())[0], (await InteractionNoticeDao.listOrderOps())[0]]
    // In both rounds username is the sender of the card, while the partner and the picture change
    // with the side that is signed in.
    expect(newest).toMatchObject([
      { username: me, status: '8', isRead: 0, partner: { nickname } },
      { order_id: '1', img },
    ])
    // Empties the array in place, since the subscription keeps adding to this same array.
    told.length = 0
    sounds.notify.mockClear()
    // Announces the status that is already stored, '8' for order '1', to the side that is signed
    // in. The event must come again so that open pages can reload, but there is no second message
    // and no sound.
    announceOrder(server, { id: '1', status: '8', customer: me, photographer: friend }, [
      username === me ? 'customer' : 'photographer',
    ])
    await vi.waitFor(() => expect(told).toEqual([new OrderCardEvent('1', '8')]))
    expect(await chat(other)).toHaveLength(1)
    expect(sounds.notify).not.toHaveBeenCalled()
  }
})

it('loses no message with an invalid time, and no picture without a size', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo('odd')
  const frame = { ctrl: 'one', msgtype: '1', from: friend, to: me, sender_info: { nickname: '宋晚' }, data: '' }
  const frames = [
    { ...frame, msgid: '1', send_tm: '1781505127.482913' },
    { ...frame, msgid: '2', send_tm: '2026/06/15' },
    { ...frame, msgid: '3', msgtype: '2', data: new Uint8Array([1]) },
    // Without a sender: it is skipped, but acknowledged.
    { ...frame, msgid: '4', from: undefined },
  ]
  // The frame without a sender is acknowledged too, although the page below holds just three
  // messages.
  expect((await dealWithReceiveMessage(frames, false)).received).toEqual(['1', '2', '3', '4'])
  const messages = await ChatMessageDao.chatPage(friend)
  // Newest first: the picture has no time and the second frame an unreadable one, so both get the
  // present time. The seconds 1781505127 fall on 2026-06-15.
  expect(messages.map(({ send_tm }) => send_tm.slice(0, 10))).toEqual([today(), today(), '2026-06-15'])
  // A picture without a size gets 150 by 150, in the notation that other1 uses for sizes.
  expect(messages[0]).toMatchObject({ data: '150#,@150' })
})

it('keeps each like and follow whose data comes as a text', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo('texts')
  // Only ctrl and sender differ, and nid is the same everywhere. Two users who like one work must
  // still give two notices.
  const told = (ctrl: string, from: string) => ({
    ctrl,
    msgid: `${ctrl} ${from}`,
    data: `{from_username: ${from}, nid: w1}`,
  })
  await dealWithReceiveMessage(
    ['like', 'focus'].flatMap((ctrl) => [told(ctrl, friend), told(ctrl, third)]),
    false,
  )
  expect(await InteractionNoticeDao.listLikes()).toHaveLength(2)
  expect(await InteractionNoticeDao.listFocus()).toHaveLength(2)
})

it('lists no empty cards and notices, and does not count such notices', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo('empty')
  const card = { ctrl: 'one', msgtype: '9', from: friend, to: me }
  const frames = [
    { ...card, msgid: 'empty 1', data: 'unreadable' },
    { ...card, msgid: 'empty 2', data: { order_id: '1', status: '8' } },
    { ctrl: 'comment', msgid: 'empty 3', data: 'unreadable' },
    { ctrl: 'comment', msgid: 'empty 4', data: { from_username: friend } },
  ]
  await dealWithReceiveMessage(frames, false)
  // The card with unreadable data has no order to show and is left out of both order lists.
  expect(await ChatMessageDao.orderMessages()).toMatchObject([{ order_id: '1' }])
  expect(await InteractionNoticeDao.listOrderOps()).toHaveLength(1)
  expect(await InteractionNoticeDao.listCommentsAndMentions()).toHaveLength(1)
  // Both cards count as unread messages, hence the first 2. Of the comments only the one with a
  // from_username counts.
  expect((await readUnread()).tabs).toEqual([2, 1, 2])
})
