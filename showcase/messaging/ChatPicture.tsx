/*
 * Shows the picture of one chat message in its bubble. The bytes are loaded from the local store
 * by message id and wrapped in an object URL, while the size comes from the message itself, so the
 * row keeps its height when the picture arrives.
 */
import { useEffect, useState } from 'react'
import { readBubbleSize } from '@/im/bubbleSize'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { openGallery } from '@/media/browser/openGallery'
import type { ChatMessage } from '@/models/ChatMessage'
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ChatPicture.module.css'

/** A small picture, which a tap shows full screen. */
export function ChatPicture({ message }: { message: ChatMessage }) {
  const { msgid = '', other1 } = message
  // Undefined until the bytes are there. If the browser can't draw them, the error image takes
  // their place.
  const [address, setAddress] = useState<string>()
  // A size that can't be read counts as 0 by 0, so the picture then takes up no room.
  const { width = 0, height = 0 } = readBubbleSize(other1) ?? {}

  useEffect(() => {
    let made = ''
    ChatBlobDao.loadMedia(msgid).then((bytes) => {
      made = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>]))
      setAddress(made)
    })
    return () => URL.revokeObjectURL(made)
  }, [msgid])

  return (
    <DebouncedTapArea className={styles.picture} aria-label="图片" onTap={() => openGallery([message])}>
      <img
        src={address}
        alt=""
        style={{ width: rem(width), height: rem(height) }}
        onError={() => setAddress(AppImages.loadError)}
      />
    </DebouncedTapArea>
  )
}
