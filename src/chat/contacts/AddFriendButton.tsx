import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './AddFriendButton.module.css'

/** In the bar of each page that lists friends: whoever has none yet begins here. */
export const AddFriendButton = () => (
  <DebouncedTapArea
    data-small
    className={styles.add}
    aria-label="添加朋友"
    onTap={() => navigator.push(RouteTable.chatAddFriendPage)}
  >
    <img src={AppImages.circleAdd} alt="" />
  </DebouncedTapArea>
)
