import { openCertification } from '@/camerist/openCertification'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { nonOrderTypes } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import { TitleBar } from '@/ui/bars/TitleBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './OwnPage.module.css'

/** The customer himself: what he is sending, and his way to become a photographer. */
export function OwnPage() {
  const { nickname, username, photo_url } = AppGlobals.currentUser ?? {}
  return (
    <PageScaffold bar={<TitleBar title="我的" leading={null} />} scrolls>
      <TransferStatusView queue={UploadImageTaskManager.instance} types={nonOrderTypes} />
      <section className={styles.person}>
        <NetworkImageView address={photo_url} imageType={QVImageType.head_circle_200} width={80} />
        <h2>{nickname}</h2>
        <p>Quovix ID：{username}</p>
        <StyledButton className={styles.certify} width={134} height={40} size={14} onTap={openCertification}>
          认证摄影师
        </StyledButton>
      </section>
    </PageScaffold>
  )
}
