/*
 * Lists friend requests from the phone's tables, highest `msgid` first, and lets the user accept
 * them. Each read joins the open requests with those answered on this page, which `answered` holds
 * because an accepted request is no longer among the open ones. Once the list has data, a listener
 * marks the unread requests as read. A failed acceptance takes its entry out of `answered` again.
 */
import { useRef, useState } from 'react'
import { Relation } from '@/agreed/Relation'
import { useTableList, wholeTable } from '@/chat/tableList'
import { tellFailure } from '@/chat/tellFailure'
import { attempt } from '@/core/attempt'
import { DataState } from '@/core/bloc/states'
import { useBlocListener } from '@/core/bloc/useBloc'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { type ConversationEntry, friendRequestList } from '@/im/database/chatQueries'
import { fetchLists } from '@/im/fetchLists'
import { acceptFriendRequest } from '@/im/friendCommands'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { InfoListTile } from '@/ui/rows/RowTile'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './NewFriendsPage.module.css'

/**
 * Compared as text. A message without an id counts as '' and so sorts last.
 */
const timeOf = ({ message }: ConversationEntry) => message.msgid ?? ''

/** Marks the requests on screen as read, with earlier ones of the same users, which are not listed. */
function markSeen(requests: readonly ConversationEntry[]) {
  // Without the check of `isRead`, each load would write to the table again. The calls are not
  // awaited, so the users are handled independently.
  for (const { contact, message } of requests) {
    if (!message.isRead) attempt('NewFriendsPage', () => ChatMessageDao.markRequestsRead(contact.username ?? ''))
  }
}

interface NewFriendsProps {
  /** Shows the request of this user alone. */
  asker?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/untreatedFriendPage': NewFriendsProps
  }
}

/** The open friend requests. Accepted ones stay in sight until the page is left. */
export function NewFriendsPage({ asker }: NewFriendsProps) {
  // A ref, not state: a read that starts right after a tap must see the new entry without waiting
  // for a render.
  const answered = useRef<ConversationEntry[]>([])
  // If a request is in both lists, its two entries have the same `msgid`. The sort is stable, so
  // they keep the order in which they are joined here, with the answered one in front.
  const read = async () => {
    const requests = await friendRequestList()
    // Without an `asker`, all open requests pass.
    const shown = requests.filter(({ contact }) => !asker || contact.username === asker)
    // A request may be in both lists. The answered one stands first, and `idOf` drops the other.
    return [...answered.current, ...shown].sort((one, other) => timeOf(other).localeCompare(timeOf(one)))
  }
  const bloc = useTableList(wholeTable(read), { idOf: ({ contact }) => contact.username })
  useBlocListener(bloc, (state) => {
    // Other states, such as loading or a failure, mark nothing.
    if (state instanceof DataState) markSeen(bloc.loaded)
  })

  const accept = async (entry: ConversationEntry) => {
    // Must come before the command. Acceptance removes the request from the open ones, and a read
    // in between would otherwise lose the row.
    answered.current.push(entry)
    try {
      await acceptFriendRequest(entry)
    } catch (error) {
      // Removes this entry alone, by identity, so that others accepted meanwhile stay listed.
      answered.current = answered.current.filter((other) => other !== entry)
      tellFailure(error)
      // The request may have been answered on another phone.
      attempt('NewFriendsPage', fetchLists)
    }
  }
  return (
    <RefreshListPage
      bloc={bloc}
      pullDownEnabled={false}
      pullUpEnabled={false}
      buildTopBar={() => <TitleBar title="新的朋友" />}
      buildItem={(entry) => <RequestRow {...entry} onAccept={() => accept(entry)} />}
    />
  )
}

function RequestRow({ contact, message, onAccept }: ConversationEntry & { onAccept: () => Promise<void> }) {
  const [isAnswering, setAnswering] = useState(false)
  const accept = async () => {
    setAnswering(true)
    // The page's `accept` handles a failure itself, so the button is released after a refusal as
    // well.
    await onAccept()
    setAnswering(false)
  }
  // Compares with the whole mask, so every bit of it must be set. If the mask were 3, a relation
  // of 1 would give 1 and fail, while 7 would give 3 and pass.
  const isFriend = (contact.relation & Relation.friends) === Relation.friends
  return (
    <InfoListTile
      className={styles.row}
      leading={<NetworkImageView address={contact.photo_url} imageType={QVImageType.head_circle_100} width={50} />}
      title={contact.shownName}
      subtitle={message.data}
      trailing={
        <PillButton
          width={70}
          size={14}
          className={isAnswering ? styles.waiting : ''}
          color={isFriend ? colors.secondary : colors.main}
          onTap={isFriend || isAnswering ? undefined : accept}
        >
          {isFriend ? '已添加' : '接受'}
        </PillButton>
      }
    />
  )
}
