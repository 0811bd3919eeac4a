import { useLayoutEffect, useState } from 'react'
import { readBubbleSize } from '@/im/bubbleSize'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { openGallery } from '@/media/browser/openGallery'
import type { ChatMessage } from '@/models/ChatMessage'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { LruMap } from '@/storage/ImageDataCache'
import { AppImages } from '@/ui/AppImages'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ChatPicture.module.css'

/** A cache of thumbnails by msgid: pictures that are scrolled back into sight show at once. */
const seen = new LruMap<string, Blob>(100)

async function load(msgid: string): Promise<Blob | undefined> {
  const bytes = await ChatBlobDao.loadMedia(msgid)
  return bytes && new Blob([bytes as Uint8Array<ArrayBuffer>])
}

/** The address of the thumbnail: undefined while it loads, and the icon for missing pictures if there is none. */
function useSmallPicture(msgid: string) {
  const [address, setAddress] = useState<string>()
  useLayoutEffect(() => {
    let shown: Blob | undefined
    let hasGone = false
    const show = (picture: Blob | undefined) => {
      if (picture) seen.set(msgid, picture)
      if (hasGone) return
      shown = picture
      setAddress(picture ? holdAddress(picture) : AppImages.loadError)
    }
    const known = seen.get(msgid)
    if (known) show(known)
    else load(msgid).then(show, () => show(undefined))
    return () => {
      hasGone = true
      releaseAddress(shown)
    }
  }, [msgid])
  return { address, fail: () => setAddress(AppImages.loadError) }
}

/** A picture in a chat, small. A tap shows it in full. */
export function ChatPicture({ message }: { message: ChatMessage }) {
  const { address, fail } = useSmallPicture(message.msgid ?? '')
  const { width, height } = readBubbleSize(message.other1) ?? { width: 120, height: 120 }
  return (
    <DebouncedTapArea
      className={styles.picture}
      style={{ width: rem(width), height: rem(height) }}
      aria-label="图片"
      onTap={() => openGallery([message])}
    >
      {address ? <img src={address} alt="" onError={fail} /> : <SmallSpinner />}
    </DebouncedTapArea>
  )
}
