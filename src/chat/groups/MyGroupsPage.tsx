/*
 * Shows the groups from the stored contacts, and opens the chat of the one that is tapped. The
 * table is read as a whole, so there is no further page to pull up for.
 */
import { useTableList, wholeTable } from '@/chat/tableList'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import type { ChatConversation } from '@/models/ChatConversation'
import { chatInGroup } from '@/people/chatWith'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './MyGroupsPage.module.css'

/** The groups that the user belongs to. */
export function MyGroupsPage() {
  // `listGroups` is handed over without its object, so it must not depend on `this`.
  const bloc = useTableList(wholeTable(ChatContactDao.listGroups), { idOf: ({ username }) => username })
  return (
    <RefreshListPage
      bloc={bloc}
      pullDownEnabled={false}
      pullUpEnabled={false}
      buildTopBar={() => <TitleBar title="我的群组" />}
      buildItem={(group) => <GroupRow group={group} />}
    />
  )
}

/**
 * The number of people is counted from the comma-separated `members`: '201,209,301' gives 3. When
 * the field is undefined, no number is drawn.
 */
const GroupRow = ({ group }: { group: ChatConversation }) => (
  <RowTile
    className={styles.row}
    leading={<NetworkImageView address={group.photo_url} imageType={QVImageType.head_rectangle} width={44} />}
    middle={
      <span className={styles.name}>
        <Text size={15} lines={1}>
          {group.shownName}
        </Text>
        <Text size={15} color={colors.faint}>
          ({group.members?.split(',').length}人)
        </Text>
      </span>
    }
    onTap={() => chatInGroup(group.username ?? '')}
  />
)
