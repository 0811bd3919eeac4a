import { CheckOutline } from 'antd-mobile-icons'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './FriendPickRow.module.css'

interface FriendPickRowProps {
  nickname?: string
  photo?: string
  /** Makes it a row of the chosen users, where only the X takes taps. */
  onRemove?: () => void
  /** Shows a tick: the chosen users above the list may be scrolled out of sight. */
  isChosen?: boolean
  onAdd?: () => void
}

/** A user to mention. */
export function FriendPickRow({ nickname = '', photo, onRemove, isChosen, onAdd }: FriendPickRowProps) {
  if (onRemove) {
    return (
      <div className={styles.chosen}>
        <Text lines={1}>{nickname}</Text>
        <DebouncedTapArea data-small aria-label={`移除${nickname}`} onTap={onRemove}>
          X
        </DebouncedTapArea>
      </div>
    )
  }
  const face = <NetworkImageView address={photo} imageType={QVImageType.head_circle_100} width={35} />
  return (
    <RowTile
      className={styles.followed}
      leading={face}
      middle={<Text lines={1}>{nickname}</Text>}
      trailing={isChosen && <CheckOutline aria-label="已选" className={styles.tick} />}
      onTap={onAdd}
    />
  )
}

interface FriendPickHeadingProps {
  /** For the heading of the chosen users. */
  small?: boolean
  children: string
}

export const FriendPickHeading = ({ small = false, children }: FriendPickHeadingProps) => (
  <h2 className={small ? styles.smallHeading : styles.heading}>{children}</h2>
)
