/*
 * Draws the chat card of something forwarded, purely from the fields of its notice, and hands a
 * tap to `openEntry`. The kind and id of the entry travel on together with the sender, so that the
 * opened page knows who shared it. Taps pass through `DebouncedTapArea`.
 */
import { entryKinds } from '@/agreed/entryKinds'
import type { ForwardNotice } from '@/im/database/ForwardNotice'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { openEntry } from './openEntry'
import styles from './WorkDetailLoader.module.css'

interface WorkDetailLoaderProps {
  notice: ForwardNotice
  /** The user who forwarded it. */
  sender: string | undefined
}

/** The card of a forwarded entry, circle or series in a chat. The entry itself loads only when the card is tapped. */
export function WorkDetailLoader({ notice, sender: shareUser }: WorkDetailLoaderProps) {
  // The id and kind fall back to empty strings when the notice lacks them, while the picture and
  // the place may stay undefined.
  const { nid = '', nid_type = '', forward_type, img, from_address } = notice
  // Only the string '1' marks a recommendation; '0' and a missing type both give undefined.
  const shareKind = forward_type === '1' ? 'recommended' : undefined
  // The notice's own picture comes first. Without one, a circle gets the star background and other
  // kinds show no picture at all.
  return (
    <DebouncedTapArea className={styles.card} onTap={() => openEntry({ nid, nid_type, shareUser, shareKind })}>
      {img ? (
        <NetworkImageView address={img} imageType={QVImageType.nomal} width={193} />
      ) : (
        nid_type === entryKinds.circle && <img src={AppImages.starBackground} alt="" className={styles.circle} />
      )}
      <span className={styles.texts}>
        <Text size={11} color={colors.dark} lines={2}>
          {notice.title}
        </Text>
        <span className={styles.author}>
          <NetworkImageView address={notice.photo} imageType={QVImageType.head_circle} width={24} />
          <span>
            <Text size={10} lines={1}>
              {notice.nickname}
            </Text>
            <Text size={10} color={colors.tertiary} lines={1}>
              来自{from_address}
            </Text>
          </span>
        </span>
      </span>
    </DebouncedTapArea>
  )
}
