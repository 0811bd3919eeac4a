/*
 * Puts entries for friend requests and groups above the list of friends, as its header. Both
 * entries depend on local database queries, and each is left out while its list is empty. Tapping
 * an entry or the button in the bar opens a page of its own.
 */
import { UnreadBadge } from '@/chat/notices/UnreadBadge'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { friendRequestList } from '@/im/database/chatQueries'
import { useTableValue } from '@/im/useTableValue'
import { AppImages } from '@/ui/AppImages'
import { TitleBar } from '@/ui/bars/TitleBar'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ContactsScreen.module.css'
import { FriendList } from './FriendList'

/** A photographer's friend requests, groups and friends. */
export function ContactsScreen() {
  // Undefined counts as an empty list, so the entry is missing rather than shown with a count of
  // 0. The length of this list is also the number in the badge.
  const requests = useTableValue(friendRequestList) ?? []
  const groups = useTableValue(ChatContactDao.listGroups) ?? []
  return (
    <PageScaffold bar={<TitleBar title="我的团队" actions={<AddFriendButton />} />}>
      <FriendList
        header={
          <>
            {requests.length > 0 && (
              <EntryRow
                title="新的朋友"
                count={requests.length}
                onTap={() => navigator.push(RouteTable.untreatedFriendPage)}
              />
            )}
            {groups.length > 0 && (
              <EntryRow title="我的群组" onTap={() => navigator.push(RouteTable.chatGroupListPage)} />
            )}
          </>
        }
      />
    </PageScaffold>
  )
}

/**
 * The picture has an empty alt text, so the label on the tap area is the only name that a screen
 * reader finds.
 */
const AddFriendButton = () => (
  <DebouncedTapArea
    data-small
    className={styles.add}
    aria-label="添加朋友"
    onTap={() => navigator.push(RouteTable.chatAddFriendPage)}
  >
    <img src={AppImages.circleAdd} alt="" />
  </DebouncedTapArea>
)

interface EntryRowProps {
  title: string
  /**
   * Left out for groups, whose badge then gets 0.
   */
  count?: number
  onTap: () => void
}

const EntryRow = ({ title, count = 0, onTap }: EntryRowProps) => (
  <RowTile
    className={styles.entry}
    middle={<Text size={17}>{title}</Text>}
    trailing={
      <>
        <UnreadBadge count={count} />
        <img className={styles.arrow} src={AppImages.rightArrow} alt="" />
      </>
    }
    onTap={onTap}
  />
)
