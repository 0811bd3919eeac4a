/*
 * Shows a WeChat message in a confirmation box and passes on the user's answer. The scene chooses
 * the wording of the title and the button, while the content of the message chooses the preview:
 * an image as a picture, anything else as a link with its texts and a thumbnail if it has one.
 */
import { QVSharePlatform, type WechatShareMessage } from '@/platform/wechatSdk'
import { askInAlertBox } from '@/ui/dialogs/AlertBox'
import { Text } from '@/ui/Text'
import { FilePicture } from '@/ui/visual/FilePicture'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './WechatShareCard.module.css'

/** Asks what WeChat itself would ask on a phone before it sends a message. Resolves to whether the user agrees. */
export function askWechatShare(message: WechatShareMessage): Promise<boolean> {
  // Every scene but the moments gets the wording for a single friend.
  const isForAll = message.scene === QVSharePlatform.WX_TIMELINE
  return askInAlertBox({
    title: isForAll ? '分享到朋友圈' : '发送给微信好友',
    content: <WechatShareCard message={message} />,
    confirm: { text: isForAll ? '发表' : '发送', color: 'var(--color-wechat)' },
  })
}

function WechatShareCard({ message: { title, description, image_url, image } }: { message: WechatShareMessage }) {
  // An image wins over the link fields, which are then not shown.
  if (image) return <FilePicture file={image} alt="海报" className={styles.poster} />
  return (
    <div className={styles.link}>
      <Text size={15} lines={2} className={styles.title}>
        {title}
      </Text>
      <Text size={12} lines={3} className={styles.description}>
        {description}
      </Text>
      {image_url && <NetworkImageView address={image_url} imageType={QVImageType.none} width={48} />}
    </div>
  )
}
