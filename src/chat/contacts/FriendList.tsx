/*
 * Shows the stored friends as rows, each with a button that ends the friendship. `useFriends`
 * supplies both the reading of the table and the asking of the server, while the bloc turns what
 * is read into list items. Opening the list starts a request and loads without waiting for it,
 * whereas a pull waits for the answer and then reads again.
 */
import { type ReactNode, useState } from 'react'
import { useTableList, wholeTable } from '@/chat/tableList'
import { tellFailure } from '@/chat/tellFailure'
import { deleteFriend } from '@/im/friendCommands'
import type { ChatConversation } from '@/models/ChatConversation'
import { openUserHome } from '@/people/openUserHome'
import { showToast } from '@/platform/showToast'
import { PillButton } from '@/ui/controls/PillButton'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './FriendList.module.css'
import { friendsFailed, useFriends } from './useFriends'

/** The user's friends: at first those stored on the phone. The server is asked when the list opens or is pulled. */
export function FriendList({ header }: { header?: ReactNode }) {
  const friends = useFriends()
  const bloc = useTableList(wholeTable(friends.read), {
    idOf: ({ username }) => username,
    failure: () => friendsFailed,
  })
  // Handed to `friends.open`, which asks first. The order matters for an empty table: the read
  // then finds a pending request to wait for.
  const read = () => bloc.load()
  const refresh = async () => {
    // A failed request is only announced. The read below still follows, so the stored friends stay
    // available without the server.
    if (!(await friends.ask())) showToast(friendsFailed)
    await read()
  }
  return (
    <RefreshListPage
      bloc={bloc}
      header={header}
      loadData={() => friends.open(read)}
      onRefresh={refresh}
      pullUpEnabled={false}
      emptyText="你还没有添加好友哦~"
      buildItem={(friend) => <FriendRow friend={friend} />}
    />
  )
}

function FriendRow({ friend }: { friend: ChatConversation }) {
  const { username = '', photo_url, shownName } = friend
  const [isLeaving, setLeaving] = useState(false)
  const part = async () => {
    // While this is set, the button has no `onTap`, so a second tap cannot send a second deletion.
    setLeaving(true)
    try {
      await deleteFriend(username)
    } catch (error) {
      tellFailure(error, '删除失败')
    }
    // Reached after a failure too, because the error is caught above. The button then takes taps
    // again.
    setLeaving(false)
  }
  return (
    <RowTile
      className={styles.row}
      leading={
        <DebouncedTapArea data-small aria-label={shownName} onTap={() => openUserHome(username, friend.nickname)}>
          <NetworkImageView address={photo_url} imageType={QVImageType.head_circle_100} width={44} />
        </DebouncedTapArea>
      }
      middle={
        <Text size={17} lines={1}>
          {shownName}
        </Text>
      }
      trailing={
        <PillButton
          outlined
          width={70}
          size={11}
          className={isLeaving ? styles.waiting : ''}
          onTap={isLeaving ? undefined : part}
        >
          删除成员
        </PillButton>
      }
    />
  )
}
