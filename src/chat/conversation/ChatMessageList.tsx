import { useEffectEvent, useLayoutEffect } from 'react'
import { Virtualizer } from 'virtua'
import { TripleState } from '@/core/bloc/states'
import { useBlocState } from '@/core/bloc/useBloc'
import type { ChatConversation } from '@/models/ChatConversation'
import { PageStatusView } from '@/ui/visual/PageStatusView'
import { followState, waitingView } from '@/ui/visual/pageView'
import styles from './ChatMessageList.module.css'
import { type ChatMessageListBloc, MessagesState } from './ChatMessageListBloc'
import { MessageRow } from './MessageRow'
import { useChatScroll } from './useChatScroll'
import { useDraftText } from './useDraftText'
import { useReading } from './useReading'

/** In px: rows are drawn this far outside the screen, so that their heights are measured before they come into sight. */
const ahead = 400

interface ChatMessageListProps {
  bloc: ChatMessageListBloc
  chat: ChatConversation
  /** The possible authors. */
  members: readonly ChatConversation[]
  /** The message at which the chat opens, in place of the newest. */
  startMessageId?: string
}

/** The messages of a chat, the newest at the end. */
export function ChatMessageList(props: ChatMessageListProps) {
  const { bloc, startMessageId } = props
  const state = useBlocState(bloc)
  if (state instanceof MessagesState) {
    const start = state.part === 1 ? startMessageId : undefined
    return <Messages key={state.part} {...props} state={state} startMessageId={start} />
  }
  if (!(state instanceof TripleState)) return null
  const retry = () => bloc.load(startMessageId)
  return <PageStatusView view={followState(waitingView, state)} onRetry={retry} />
}

function Messages({ bloc, chat, members, state, startMessageId }: ChatMessageListProps & { state: MessagesState }) {
  const { scroller, rows, drawn, onScroll, settle } = useChatScroll(bloc, state, startMessageId)
  useReading(chat)
  return (
    <div ref={scroller} className={styles.messages} role="log">
      <FieldBelow chatId={chat.username} onChange={settle} />
      <Virtualizer
        ref={rows}
        data={drawn.messages}
        shift={drawn.shift}
        bufferSize={ahead}
        onScroll={onScroll}
        onResize={settle}
      >
        {(message) => (
          <MessageRow
            key={message.msgid}
            message={message}
            status={message.sendStatu}
            hasTime={message.showTime === 1}
            chat={chat}
            author={members.find(({ username }) => username === message.sender)}
          />
        )}
      </Virtualizer>
    </div>
  )
}

/**
 * Reports each change of the text in the field below the list, because the field's height moves the rows. A long text disappears when it
 * is sent, and comes back a moment later if it was refused.
 */
function FieldBelow({ chatId, onChange }: { chatId?: string; onChange: () => void }) {
  const text = useDraftText(chatId)
  const tell = useEffectEvent(onChange)
  // biome-ignore lint/correctness/useExhaustiveDependencies: after each drawing of another text
  useLayoutEffect(() => tell(), [text])
  return null
}
