/*
 * Delivers messages to one partner or to a group. Both commands check the recipient first, then
 * the content, and only then take the final id from `chat.passOn` and send. A refusal is thrown
 * before that, so a refused message reaches no mailbox. The author's mailbox gets a copy for the
 * author's other phones, marked as received by the session that sent it.
 */
import { nameOf } from '../../src/agreed/codes.ts'
import { longest } from '../../src/agreed/limits.ts'
import { messageKinds, traitsOf } from '../../src/agreed/messageKinds.ts'
import { type ChatCommand, ChatRefusal } from '../chat/chatCommand.ts'
import { personOf } from '../chat/frame.ts'
import { makeHelpDesk } from '../chat/makeHelpDesk.ts'
import { helpDesk } from '../chat/ties.ts'
import type { LocalServer } from '../LocalServer.ts'

/** The form of `other1`: for a picture its size on the screen, for a recording its seconds. */
const measures = { picture: /^\d+(\.\d+)?#,@\d+(\.\d+)?$/, recording: /^\d{2,}$/ }
/**
 * The patterns set no upper limit to the number of digits; this does.
 */
const longestMeasure = 50

/** Messages between two people, and in groups. */
export function chatMessagesArea(server: LocalServer) {
  const { chat, store, ties } = server
  const { accounts, groups } = store.tables
  const callHelpDesk = makeHelpDesk(server)

  /** Checks the content. Pictures and recordings come as text, one character for each byte (latin1), and are stored apart. */
  const readContent = (command: ChatCommand) => {
    const msgtype = command.text('msgtype')
    const data = command.text('data')
    const other1 = command.text('other1')
    // Content whose media is already stored goes on as it is, without the checks below.
    if (command.media) return { content: { msgtype, other1 }, media: command.media }
    const kind = nameOf(messageKinds, msgtype)
    // Order cards are a known kind, but a phone may not send one itself.
    if (!kind || kind === 'orderCard') throw new ChatRefusal('不支持的消息类型')
    const wanted = traitsOf({ msgtype }).content
    if (wanted !== 'words') {
      const bytes = Buffer.from(data, 'latin1')
      const isMeasure = other1.length <= longestMeasure && measures[wanted].test(other1)
      // Latin1 keeps only the low byte of a character. '长' (U+957F) would become 0x7F and not read
      // back the same, so text that is not made of bytes is refused here.
      const isWhole = isMeasure && data !== '' && bytes.toString('latin1') === data
      if (!isWhole) throw new ChatRefusal('消息格式错误')
      return { content: { msgtype, other1 }, media: chat.media.keep(bytes) }
    }
    if (data.length > longest.message) throw new ChatRefusal(`消息不能超过${longest.message}字`)
    return { content: { msgtype, data, other1: '' } }
  }

  chat.onDeed('one', (command) => {
    const { me, session } = command
    const partner = accounts.get(command.text('to'))
    // One refusal serves for an unknown, a banned and the user's own account, so the sender cannot
    // tell which it was.
    if (!partner || partner.isBanned || partner.username === me.username) throw new ChatRefusal('对方无法接收消息')
    const { content, media } = readContent(command)
    // The id can differ from the one the phone wrote, so frames must carry this one.
    const { id: msgid, answer } = chat.passOn(command)
    const frame = { ctrl: 'one', msgid, from: me.username, to: partner.username, sender: me.username, ...content }
    chat.send(partner.username, { ...frame, sender_info: personOf(me) }, { author: me.username, media })
    chat.send(
      me.username,
      { ...frame, to_info: personOf(partner) },
      { author: me.username, media, receivedBy: session },
    )
    const tie = ties.between(me.username, partner.username)
    if (!tie.haveMet) ties.change(tie, { haveMet: true })
    // Without a session, it is demo data, which has its own answers.
    if (partner.username === helpDesk && session) callHelpDesk(me.username)
    return answer
  })

  chat.onDeed('group', (command) => {
    const { me, session } = command
    const group = groups.get(command.text('to'))
    // An unknown group and one that the user has left give the same refusal.
    if (!group?.members.includes(me.username)) throw new ChatRefusal('你已不在当前聊天成员中!')
    const { content, media } = readContent(command)
    const { id: msgid, answer } = chat.passOn(command)
    const frame = { ctrl: 'group', msgid, from: me.username, to: group.id, sender: me.username, ...content }
    const others = group.members.filter((username) => username !== me.username)
    chat.sendToAll(others, { ...frame, sender_info: personOf(me) }, { author: me.username, media })
    const { send_tm } = chat.send(me.username, frame, { author: me.username, media, receivedBy: session })
    // Writes back the whole row read above. With an `await` in between, a change of members made
    // meanwhile would be lost.
    groups.put({ ...group, lastSentAt: send_tm })
    return answer
  })
}
