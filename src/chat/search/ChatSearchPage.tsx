/*
 * Holds the typed word as state and lists the chats that `findChats` merges from two queries, one
 * by name and one by messages. The word is the load key of the list, so a new word starts a new
 * search, and a change in the phone's tables repeats the search. Whether an entry has a `place`
 * decides its row: without one a tap opens the conversation, with one it opens the record page for
 * that chat and word.
 */
import { useState } from 'react'
import { openConversation } from '@/chat/notices/ConversationsTab'
import { useTableList, wholeTable } from '@/chat/tableList'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { type ConversationEntry, searchChats, searchRecords } from '@/im/database/chatQueries'
import type { ChatConversation } from '@/models/ChatConversation'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { InfoListTile } from '@/ui/rows/RowTile'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './ChatSearchPage.module.css'
import { LimitNote } from './LimitNote'

/** Finds chats by name, and by the text of their messages. */
export function ChatSearchPage() {
  const [word, setWord] = useState('')
  // Clearing the field keeps the last results.
  const search = (typed: string) => typed && setWord(typed)
  const bar = <SearchInputBar hint="搜索" autoFocus onTyped={search} trailing={<CancelButton />} />
  return (
    <PageScaffold bar={<TitleBar leading={null} middle={bar} flat />}>
      <ChatSearchResults word={word} />
    </PageScaffold>
  )
}

/** A chat that was found by its messages or, if none of them matches, by its name. */
interface Result extends ConversationEntry {
  /** The position among the chats found by their messages. Undefined for one found by its name. */
  place?: number
}

async function findChats(word: string): Promise<Result[]> {
  // Nothing has been typed yet: a load with this key finds nothing and asks no table.
  if (word === '') return []
  const [named, written] = await Promise.all([searchChats(word), searchRecords(word)])
  // A chat that both queries find stays in the list once, by its messages: A and B by name, B and
  // C by messages give A, B, C.
  const isWritten = ({ contact }: ConversationEntry) => written.some((entry) => entry.contact.equals(contact))
  // `place` counts from 0 among the message results alone, so chats found by name do not shift the
  // row at which `LimitNote` appears.
  return [...named.filter((entry) => !isWritten(entry)), ...written.map((entry, place) => ({ ...entry, place }))]
}

function ChatSearchResults({ word }: { word: string }) {
  // The list source follows a first read that found something with a second one; `wholeTable`
  // answers that with an empty list, so the search does not run again.
  const bloc = useTableList(
    wholeTable((key) => findChats(String(key ?? ''))),
    {
      idOf: ({ contact }) => contact.username,
      failure: () => '搜索异常',
      loadKey: word,
    },
  )
  const openRecords = (fromuser: ChatConversation) =>
    navigator.push(RouteTable.chatSearchRecordPage, { fromuser, searchkey: word })
  // Compare `place` with undefined, not by truth: the first chat found by its messages has place
  // 0.
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={word}
      waitsForQuery={word === ''}
      pullDownEnabled={false}
      pullUpEnabled={false}
      emptyText="暂无搜索记录"
      buildItem={({ place, ...entry }) =>
        place === undefined ? (
          <ChatRow
            chat={entry.contact}
            subtitle={entry.message.data || undefined}
            onTap={() => openConversation(entry)}
          />
        ) : (
          <>
            <ChatRow
              chat={entry.contact}
              subtitle={`${entry.count}条相关聊天记录`}
              onTap={() => openRecords(entry.contact)}
            />
            <LimitNote place={place} />
          </>
        )
      }
    />
  )
}

interface ChatRowProps {
  chat: ChatConversation
  subtitle?: string
  onTap: () => void
}

const ChatRow = ({ chat, ...row }: ChatRowProps) => (
  <InfoListTile
    {...row}
    className={styles.row}
    leading={<NetworkImageView address={chat.photo_url} imageType={QVImageType.head_circle_100} width={44} />}
    title={chat.shownName}
  />
)
