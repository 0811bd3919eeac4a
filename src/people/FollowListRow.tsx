/*
 * Shows a user with picture, nickname and follow button. The button reads `do_focus` from the same
 * `user` object, so the list has to pass in the updated user after a tap. In the signed-in user's
 * own row, the button renders nothing.
 */
import type { UserProfile } from '@/models/UserProfile'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { FollowButton } from './FollowButton'
import styles from './FollowListRow.module.css'
import { showUserHome } from './openUserHome'

/** A user in a list of users. A tap opens the user's page. The list needs `useFollowedList`. */
export function FollowListRow({ user }: { user: UserProfile }) {
  // These also go to `showUserHome`, which asks for no login.
  const { username, nickname, photo_url } = user
  return (
    <RowTile
      className={styles.row}
      leading={<NetworkImageView address={photo_url} imageType={QVImageType.head_circle} width={44} />}
      middle={
        <Text size={17} lines={1}>
          {nickname}
        </Text>
      }
      trailing={<FollowButton user={user} look="row" followedText="取消关注" />}
      onTap={() => showUserHome(username, nickname)}
    />
  )
}
