/*
 * Joins the message list, the input panel and, for a group, the strip of members into one page.
 * The page owns the bloc, which the list draws and the input panel reaches through `onLeft`. The
 * input mode lives here too, because both the panel and a tap on the messages change it.
 */
import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { ChatPageArguments } from '@/im/openChat'
import type { ChatConversation } from '@/models/ChatConversation'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { type ChatInputMode, ChatInputPanel } from './ChatInputPanel'
import { ChatMessageList } from './ChatMessageList'
import { ChatMessageListBloc } from './ChatMessageListBloc'
import styles from './ChatPage.module.css'
import { GroupMemberStrip } from './GroupMemberStrip'
import { useMembers } from './useMembers'

/** In milliseconds. If the list scrolled at once, the tap that has closed the keyboard would hit another row. */
const wayToEnd = 100

/** A chat with a person or a group. */
export function ChatPage({ members: given, msgid }: ChatPageArguments) {
  const members = useMembers(given)
  // The first entry is the chat itself, a person or a group, and the people follow. The group's
  // title therefore counts `people`, not `members`.
  const [chat, ...people] = members as [ChatConversation, ...ChatConversation[]]
  // The same `msgid` also goes to the list below: the bloc loads the messages around it, and the
  // list opens at it. Without one, both begin at the newest.
  const bloc = useOwned(() => new ChatMessageListBloc(chat.username ?? '', msgid))
  const [mode, setMode] = useState<ChatInputMode>('text')

  // A tap on the messages puts away the keyboard and the extras. Any other mode stays as it is.
  const rest = () => {
    closeKeyboard()
    if (mode === 'extras') setMode('text')
  }
  const settings = (
    <DebouncedTapArea
      data-small
      className={styles.settings}
      aria-label="聊天设置"
      onTap={() => navigator.push(RouteTable.chatSetting, { chat_user: chat })}
    >
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <path d="M3 7h18M3 12h18M3 17h18" />
      </svg>
    </DebouncedTapArea>
  )
  return (
    <PageScaffold
      bar={
        <CommonAppBar
          title={
            <span className={styles.title}>
              {chat.isGroup ? <GroupTitle group={chat} count={people.length} /> : partnerName(chat)}
            </span>
          }
          actions={settings}
        />
      }
      bottom={
        <ChatInputPanel
          to={{ chat, members }}
          mode={mode}
          onMode={setMode}
          onLeft={() => setTimeout(() => bloc.returnToEnd(), wayToEnd)}
        />
      }
    >
      {chat.isGroup && <GroupMemberStrip group={chat} members={people} />}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a tap only closes the keyboard */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: a tap only closes the keyboard */}
      <div className={styles.messages} onClick={rest}>
        <ChatMessageList bloc={bloc} chat={chat} members={members} startMessageId={msgid} />
      </div>
    </PageScaffold>
  )
}

/**
 * An empty nickname also gives way to the real name, which `??` would not do.
 */
const partnerName = ({ nickname, real_name }: ChatConversation) => nickname || real_name

/** The number of members stays visible, however long the name is. */
const GroupTitle = ({ group, count }: { group: ChatConversation; count: number }) => (
  <span className={styles.group}>
    <span>{group.nickname || '群聊'}</span>({count})
  </span>
)
