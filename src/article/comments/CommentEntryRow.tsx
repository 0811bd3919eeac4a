import { requireLogin } from '@/auth/requireLogin'
import { useSubject } from '@/core/useSubject'
import { AppGlobals } from '@/models/AppGlobals'
import { openUserHome } from '@/people/openUserHome'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './CommentEntryRow.module.css'

/** Above the comments: the user's own avatar, and a box that opens the comment field. */
export function CommentEntryRow({ onTap }: { onTap: () => void }) {
  const { username, nickname } = AppGlobals.currentUser ?? {}
  const face = useSubject(AppGlobals.user, (user) => user?.photo_url)
  return (
    <div className={styles.row}>
      <DebouncedTapArea
        data-small
        aria-label={nickname ?? '登录'}
        onTap={() => requireLogin(() => openUserHome(username, nickname))}
      >
        <NetworkImageView address={face} imageType={QVImageType.head_circle_100} width={36} />
      </DebouncedTapArea>
      <button type="button" className={styles.box} onClick={onTap}>
        说点什么...
      </button>
    </div>
  )
}
