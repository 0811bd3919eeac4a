import { useThumbnail } from '@/media/useThumbnail'
import { AppGlobals } from '@/models/AppGlobals'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { copyUserId } from './copyUserId'
import styles from './ProfileHead.module.css'

/** In px: the size of the avatar on a high-resolution screen. */
const faceSide = 700

interface FaceProps {
  address: string | undefined
  /** A new avatar that the server does not have yet. */
  photo: AlbumAsset | undefined
}

export function Face({ address, photo }: FaceProps) {
  const chosen = useThumbnail(photo, faceSide)
  return (
    <div className={styles.face}>
      {photo ? (
        chosen && <img src={chosen} alt="" />
      ) : address ? (
        <NetworkImageView address={address} imageType={QVImageType.full} />
      ) : (
        <img src={AppImages.userImage} alt="" className={styles.noFace} />
      )}
    </div>
  )
}

/** The user's own id, by which others can find the user. */
export function OwnNumber() {
  const { username = '' } = AppGlobals.currentUser ?? {}
  return (
    <DebouncedTapArea className={styles.number} onTap={() => copyUserId(username)}>
      <b>
        {username}
        <img src={AppImages.copy} alt="复制" />
      </b>
      分享Quovix ID，可在主页搜索到您。
    </DebouncedTapArea>
  )
}
