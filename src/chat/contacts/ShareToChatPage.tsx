import { useState } from 'react'
import { messageKinds } from '@/agreed/messageKinds'
import { sendToChat } from '@/chat/conversation/sendToChat'
import { readFilled, useTableList, wholeTable } from '@/chat/tableList'
import { attempt } from '@/core/attempt'
import { navigator } from '@/core/navigator'
import { oneAtATime } from '@/core/oneAtATime'
import { rememberPlace } from '@/core/rememberPlace'
import type { ChatContent } from '@/im/ChatMessageSender'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { openChat, readMembers } from '@/im/openChat'
import { outcomeOf } from '@/im/outcomeOf'
import type { ChatConversation } from '@/models/ChatConversation'
import { SendStatus } from '@/models/ChatMessage'
import { forwardCard, isForwardable } from '@/share/forwardCard'
import type { Shareable } from '@/share/shareContent'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './ShareToChatPage.module.css'

interface ShareToChatProps {
  /** A `File` is a poster, which is sent as a picture. */
  sharedata: Shareable | File
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/homeShareChaterSelectPage': ShareToChatProps
  }
}

/** Lets the user choose a chat, forwards a record or a poster to it, and opens it. */
export function ShareToChatPage({ sharedata }: ShareToChatProps) {
  const [word, setWord] = useState('')
  return (
    <PageScaffold bar={<TitleBar title="分享至" flat />}>
      <SearchInputBar className={styles.search} hint="搜索" onTyped={setWord} />
      <ForwardTargetList word={word} onChosen={(chat) => forwardOnce(() => forward(chat, sharedata))} />
    </PageScaffold>
  )
}

const forwardOnce = oneAtATime()

/** Opens the chat once the server has the message, or has not answered for ten seconds: the chat then shows it as waiting. */
async function forward(chat: ChatConversation, shared: Shareable | File) {
  const isHere = rememberPlace()
  StatusDialog.show({ text: '转发中...', state: LoadState.loading })
  const content = await attempt('contentOf', () => contentOf(shared))
  const status = content ? await send(chat, content) : SendStatus.refused
  if (status === SendStatus.refused) {
    StatusDialog.close({ text: '转发失败', state: LoadState.failed })
    return
  }
  StatusDialog.close()
  // The session may have ended meanwhile: the next user must not see the chat.
  if (!isHere()) return
  navigator.pop()
  await openChat(chat)
}

/** Users and invitations have no card: their poster is sent. */
async function contentOf(shared: Shareable | File): Promise<ChatContent> {
  if (shared instanceof File) return { msgtype: messageKinds.sharedPicture, picture: shared }
  if (isForwardable(shared)) return { msgtype: messageKinds.forwardCard, text: forwardCard(shared) }
  const { PosterRenderer } = await import('@/share/PosterRenderer')
  return { msgtype: messageKinds.sharedPicture, picture: await PosterRenderer.render(shared) }
}

async function send(chat: ChatConversation, content: ChatContent): Promise<SendStatus> {
  const members = await readMembers(chat)
  const msgid = await sendToChat({ chat, members }, content)
  return msgid ? outcomeOf(msgid) : SendStatus.refused
}

/** A chat to choose, a title, or the note that there is none. */
interface Row {
  id: string
  chat?: ChatConversation
  title?: string
  note?: string
}

const section = (title: string, chats: ChatConversation[], note: string): Row[] => [
  { id: title, title },
  // The title is part of the id, because a friend may be among the latest chats, too.
  ...(chats.length > 0 ? chats.map((chat) => ({ id: `${title} ${chat.username}`, chat })) : [{ id: note, note }]),
]

async function findTargets(word: string): Promise<Row[]> {
  const [recent, friends] = await Promise.all([
    readFilled(ChatContactDao.listRecentContacts),
    readFilled(ChatContactDao.listFriends),
  ])
  if (word === '') {
    return [...section('最近聊天', recent, '你还没有最近联系人哦~'), ...section('我的好友', friends, '你还没有好友哦~')]
  }
  const found = [...recent, ...friends].filter((chat) => chat.isCalled(word))
  return found.map((chat) => ({ id: chat.username ?? '', chat }))
}

interface ForwardTargetListProps {
  word: string
  onChosen: (chat: ChatConversation) => void
}

function ForwardTargetList({ word, onChosen }: ForwardTargetListProps) {
  const bloc = useTableList(
    wholeTable((key) => findTargets(String(key))),
    { idOf: ({ id }) => id, loadKey: word },
  )
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={word}
      pullDownEnabled={false}
      pullUpEnabled={false}
      emptyText="暂无搜索记录"
      buildItem={({ chat, title, note }) => {
        if (title) return <h2 className={styles.title}>{title}</h2>
        if (!chat) return <p className={styles.note}>{note}</p>
        return (
          <RowTile
            className={styles.row}
            leading={<NetworkImageView address={chat.photo_url} imageType={QVImageType.head_circle_100} width={44} />}
            middle={
              <Text color={colors.secondary} lines={1}>
                {chat.shownName}
              </Text>
            }
            onTap={() => onChosen(chat)}
          />
        )
      }}
    />
  )
}
