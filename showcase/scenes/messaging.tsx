/*
 * Lays out chat rows for received, written, group and system messages in one tall scene. The
 * messages are listed as short tuples, and Row turns each into a ChatMessage with a fixed time.
 * Before any row appears, WithPicture signs in the writer and stores one picture in the chat
 * database, so that picture messages can be seen both with and without a stored picture.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { MessageRow } from '@/chat/conversation/MessageRow'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage, SendStatus } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { openDatabase } from '@/platform/database'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import type { SceneGroup } from '../Scene'
import styles from './messaging.module.css'

/**
 * The signed-in user. Rows with this sender are the written messages.
 */
const fish = '100000301'
const dew = '100000209'
const person = (username: string, nickname: string) =>
  ChatConversation.of({ username, nickname, photo_url: `files/seed/face-${username.slice(-3)}.jpg` })
const friend = person('100000201', '林见鹿')
const maker = person(dew, '白露')
/**
 * The roles are text in braces without quotes, not JSON. The same member holds both roles, and the
 * default author of a row holds neither.
 */
const team = ChatConversation.of({ username: 'g1', user_type: '2', member_roles: `{role3: ${dew}, role4: ${dew}}` })

/**
 * Four repetitions, so that the text has to wrap over several lines.
 */
const long = '早上六点在断桥东侧的柳树下见，穿浅色衣服会更好看。'.repeat(4)
/**
 * The limit is a flat string in which the equals sign separates names from values and also one
 * pair from the next.
 */
const order = {
  order_id: '202606151432070017',
  status: '8',
  title: '杭州西湖日系胶片写真',
  begin_datetime: '2026-07-04 09:30:00',
  shoot_hour: '4小时',
  limit: 'provinceName=浙江省=provinceId=330000=cityName=杭州市',
  basic_price: '899',
  img: 'files/seed/photo-017.jpg',
}
const work = { nid: 'w1', nid_type: '1', title: '五月的风', nickname: '林见鹿', photo: 'files/seed/face-201.jpg' }
/**
 * Writes a map as text without quotes: { nid: 'w1', nid_type: '1' } becomes '{nid: w1, nid_type:
 * 1}'. Nothing is escaped, so a value that contains a comma and a space could not be told from the
 * next entry.
 */
const mapText = (map: object) =>
  `{${Object.entries(map)
    .map((entry) => entry.join(': '))
    .join(', ')}}`

/**
 * For pictures, msgtype '2', the third value holds width and height with '#,@' between them, and
 * Row also uses it as the message id. The '{}' entries are cards without any fields.
 */
const received: [msgtype: string, data: string, other1?: string][] = [
  ['1', '好'],
  ['1', long],
  ['1', `https://example.com/${'photo'.repeat(16)}`],
  ['1', '😀👍🌿'],
  ['2', '', '126#,@168'],
  ['2', '', '168#,@126'],
  ['3', '', '03'],
  ['3', '', '59'],
  ['3', '', '120'],
  ['10', mapText({ ...work, img: 'files/seed/photo-004.jpg' })],
  ['10', mapText({ ...work, nid_type: '6', title: '我在「胶片」星球，邀您加入!' })],
  ['10', '{}'],
  ['9', mapText(order)],
  ['9', '{}'],
]

/**
 * The status comes first here, then the same values as in a received message. The pictures repeat
 * the two ids from above, so the stored one is found on both sides of the chat.
 */
const written: [SendStatus, string, string, string?][] = [
  [SendStatus.delivered, '1', '周六见'],
  [SendStatus.onItsWay, '1', long],
  [SendStatus.waiting, '1', '没有网络时写的'],
  [SendStatus.refused, '1', long],
  [SendStatus.onItsWay, '2', '', '126#,@168'],
  [SendStatus.refused, '2', '', '168#,@126'],
  [SendStatus.delivered, '3', '', '07'],
  [SendStatus.refused, '3', '', '59'],
  [SendStatus.delivered, '10', mapText({ ...work, img: 'files/seed/photo-042.jpg' })],
]

/** The tall picture, which is stored on the phone. The wide one is missing. */
const seenPicture = '126#,@168'

/**
 * The id must equal the msgid of the picture rows, since the picture is stored under it.
 */
async function storePicture(id: string) {
  const data = new Uint8Array(await (await fetch('/files/seed/photo-042.jpg_400x400')).arrayBuffer())
  const database = await openDatabase()
  // The same bytes serve as the thumbnail and as the full picture. The size matches the 126 and
  // 168 in the id.
  const thumbnail = { data, width: 126, height: 168 }
  await ChatBlobDao.loadMedia(id)
  await ChatBlobDao.loadMedia(id, { thumbnail: false })
  // The '2' is the msgtype of the picture messages. The statements go through one transaction, so
  // the picture is stored completely or not at all.
  await database.transaction(ChatBlobDao.mediaStatements(id, '2', { data, thumbnail }))
}

function WithPicture({ children }: { children: ReactNode }) {
  const [isReady, setReady] = useState(false)
  useEffect(() => {
    // An effect is early enough here, because the rows are not rendered until isReady is true.
    AppGlobals.currentUser = UserProfile.of({ username: fish, nickname: '小鱼', photo_url: 'files/seed/face-301.jpg' })
    // Uses finally, so the rows appear even if the picture could not be fetched or stored.
    storePicture(seenPicture).finally(() => setReady(true))
  }, [])
  return isReady ? <div className={styles.chat}>{children}</div> : <SmallSpinner atOnce />
}

interface RowProps {
  fields: Partial<ChatMessage>
  chat?: ChatConversation
  author?: ChatConversation
  hasTime?: boolean
}

function Row({ fields, chat = friend, author = friend, hasTime = false }: RowProps) {
  // The spread comes last, so a sender among the fields wins over the author. This is how the
  // written and the system messages get theirs. The id is taken from other1, which links a picture
  // row to the stored picture.
  const message = ChatMessage.of({ msgid: fields.other1, sender: author.username, ...fields })
  // Assigned after creation, so every row has the same time, whatever the fields contain.
  message.send_tm = '2026-06-15 14:32:07'
  return <MessageRow message={message} status={message.sendStatu} hasTime={hasTime} chat={chat} author={author} />
}

const inGroup = { ctrl: 'group', msgtype: '1' }

/**
 * The first group message comes from the member with both roles, the second from the default
 * author without a role. The scene sets hasDatabase because WithPicture opens the database.
 */
export const group: SceneGroup = {
  title: '聊天',
  scenes: [
    {
      name: 'MessageRow',
      height: 3300,
      view: (
        <WithPicture>
          <Row fields={{ sender: 'server', data: '林见鹿邀请你加入了群聊' }} />
          <Row fields={{ ...inGroup, data: '妆造一起聊' }} chat={team} author={maker} hasTime />
          <Row fields={{ ...inGroup, data: '集合时间定九点半' }} chat={team} />
          {received.map(([msgtype, data, other1]) => (
            <Row key={`${data}${other1}`} fields={{ msgtype, data, other1 }} />
          ))}
          {written.map(([sendStatu, msgtype, data, other1]) => (
            <Row key={`${sendStatu}${data}${other1}`} fields={{ sender: fish, sendStatu, msgtype, data, other1 }} />
          ))}
        </WithPicture>
      ),
      hasDatabase: true,
    },
  ],
}
