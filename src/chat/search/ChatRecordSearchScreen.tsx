/*
 * Searches one chat for a text and lists the messages found. The field and the search have
 * separate state: typing changes `text`, and only a word that isn't empty moves on to `word`,
 * which reloads the list as its load key. Rows take name and face from the members of the chat,
 * which are read on their own and may come later than the results. A tap opens the chat at the
 * message.
 */
import { useState } from 'react'
import { useTableList, wholeTable } from '@/chat/tableList'
import { searchPartnerRecords } from '@/im/database/chatQueries'
import { openChat, readMembers } from '@/im/openChat'
import { useTableValue } from '@/im/useTableValue'
import type { ChatConversation } from '@/models/ChatConversation'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { InfoListTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './ChatRecordSearchScreen.module.css'
import { LimitNote } from './LimitNote'

interface ChatRecordSearchProps {
  /** The partner or the group. */
  fromuser: ChatConversation
  /**
   * Only the first word: both states start from it, and later changes of the prop don't reach
   * them.
   */
  searchkey: string
}

/**
 * Adds this route and its arguments to the navigator's types, so that the compiler knows what the
 * page must be given.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/chatSearchRecordPage': ChatRecordSearchProps
  }
}

/** The messages of one chat that contain a text. A tap opens the chat at that message. */
export function ChatRecordSearchScreen({ fromuser, searchkey }: ChatRecordSearchProps) {
  const [text, setText] = useState(searchkey)
  const [word, setWord] = useState(searchkey)
  const bar = (
    <SearchInputBar
      scope={fromuser.shownName}
      hint="查找聊天记录"
      value={text}
      onChange={setText}
      // Clearing the field keeps the last results.
      onTyped={(typed) => typed && setWord(typed)}
      trailing={<CancelButton />}
    />
  )
  return (
    <PageScaffold bar={<TitleBar leading={null} middle={bar} flat />}>
      <ChatRecordList chat={fromuser} word={word} />
    </PageScaffold>
  )
}

function ChatRecordList({ chat, word }: { chat: ChatConversation; word: string }) {
  // `wholeTable` adapts a query without pages to the list. The word arrives as `key`, not from the
  // closure, which ties each result to the load key it was read for.
  const find = wholeTable((key) => searchPartnerRecords(chat.username ?? '', String(key)))
  const bloc = useTableList(find, { idOf: ({ message }) => message.msgid, failure: () => '搜索异常', loadKey: word })
  // Undefined until the members are read; rows drawn before that show the chat's own name and
  // face.
  const members = useTableValue(() => readMembers(chat))
  const open = async (msgid?: string) => {
    // A falsy result means that the chat did not open, and the user is told so.
    if (!(await openChat(chat, msgid))) ConfirmDialog.show('数据异常')
  }
  // Both pull gestures are off, since the search returns all it has in one go and the field starts
  // a new one.
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={word}
      pullDownEnabled={false}
      pullUpEnabled={false}
      emptyText="暂无搜索记录"
      buildItem={({ message }, index) => {
        // A sender who isn't among the members also falls back to the chat itself.
        const author = members?.find(({ username }) => username === message.sender) ?? chat
        // The heading belongs to the first row, so an empty result shows only `emptyText`.
        // `LimitNote` gets the index of each row and sits below it.
        return (
          <>
            {index === 0 && <RecordHeading chat={chat} />}
            <InfoListTile
              className={styles.row}
              leading={<Face of={author} width={44} />}
              title={author.shownName}
              subtitle={
                <Text size={12} color={colors.tertiary} lines={2}>
                  {message.data}
                </Text>
              }
              trailing={
                <Text size={11} color={colors.tertiary} className={styles.date}>
                  {message.send_tm.slice(5, 10)}
                </Text>
              }
              onTap={() => open(message.msgid)}
            />
            <LimitNote place={index} />
          </>
        )
      }}
    />
  )
}

const RecordHeading = ({ chat }: { chat: ChatConversation }) => (
  <h2 className={styles.heading}>
    <Face of={chat} width={30} />
    <Text lines={1}>"{chat.shownName}"的记录</Text>
  </h2>
)

const Face = ({ of: { photo_url }, width }: { of: ChatConversation; width: number }) => (
  <NetworkImageView address={photo_url} imageType={QVImageType.head_circle_100} width={width} />
)
