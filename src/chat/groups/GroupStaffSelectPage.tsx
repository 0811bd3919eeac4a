/*
 * Lists the candidates for a role, loaded page by page, and assigns the one that is tapped. The
 * role key comes with the route, picks the title and goes on unchanged to `assignStaff`. What that
 * resolves to is handed to the opener as the result of the page.
 */
import { groupRoleNames } from '@/agreed/groupRoles'
import { StaffApi } from '@/chat/contacts/StaffApi'
import { sendCommand } from '@/chat/sendCommand'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import type { OrderDetail } from '@/models/OrderDetail'
import type { StaffCandidate } from '@/models/StaffCandidate'
import { showToast } from '@/platform/showToast'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { assignStaff } from './assignStaff'
import styles from './GroupStaffSelectPage.module.css'

interface GroupStaffSelectProps {
  /** The key of the role that is to be filled: see `groupRoleNames`. */
  select_staff: string
  /**
   * An order without a `group_id` gets its group with the first assignment.
   */
  orderModel: OrderDetail
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/cameramanFriendPage': GroupStaffSelectProps
  }
}

/**
 * Lets a photographer choose a friend for a role in the team of an order. Once the friend has joined, it closes with the fields
 * of the order that have changed.
 */
export function GroupStaffSelectPage({ select_staff, orderModel }: GroupStaffSelectProps) {
  const bloc = useOwned(
    () => new PagedListBloc(new StaffApi(), '/orders/add_group_members/', { idOf: ({ username }) => username }),
  )
  // A tap assigns at once, without a further question. The page closes only in `goOn`, so after a
  // failure another candidate can be chosen.
  const choose = (candidate: StaffCandidate) =>
    sendCommand({
      // This can take more than one step: creating the group if the order has none, setting the
      // role, and reading the crew again.
      send: () => assignStaff(orderModel, select_staff, candidate),
      failed: '设置失败',
      goOn: (changed) => {
        showToast('添加成功')
        // The result is partial, with fields such as `group_id` and `camerist_staff`, and is meant
        // to be laid over the order that the opener holds.
        navigator.pop(changed)
      },
    })
  // For a key that `groupRoleNames` does not have, the title is just 选择.
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => <TitleBar title={`选择${groupRoleNames[select_staff] ?? ''}`} />}
      className={styles.list}
      emptyText="你还没有添加好友哦~"
      buildItem={(candidate) => (
        <RowTile
          className={styles.row}
          leading={<NetworkImageView address={candidate.photo} imageType={QVImageType.head_circle_100} width={35} />}
          middle={
            <Text size={15} color={colors.secondary} lines={1}>
              {candidate.nickname}
            </Text>
          }
          onTap={() => choose(candidate)}
        />
      )}
    />
  )
}
