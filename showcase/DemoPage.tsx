import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './DemoPage.module.css'

/** A page to show below a dialog or a sheet. */
export function DemoPage() {
  return (
    <PageScaffold bar={<TitleBar title="湖边的下午" />} scrolls>
      <NetworkImageView address="files/seed/photo-004.jpg" imageType={QVImageType.nomal} width={375} height={440} />
      <div className={styles.author}>
        <NetworkImageView address="files/seed/face-201.jpg" imageType={QVImageType.head_circle_100} width={44} />
        <Text size={16} color={colors.dark} weight="medium">
          林见鹿
        </Text>
      </div>
      <Text size={14} lineHeight={1.7} className={styles.words}>
        等了一个小时，云终于散开。她说不用看镜头的时候，反而最像自己。
      </Text>
      <div className={styles.more}>
        <NetworkImageView address="files/seed/photo-011.jpg" imageType={QVImageType.nomal} width={168} height={210} />
        <NetworkImageView address="files/seed/photo-006.jpg" imageType={QVImageType.nomal} width={168} height={210} />
      </div>
    </PageScaffold>
  )
}
