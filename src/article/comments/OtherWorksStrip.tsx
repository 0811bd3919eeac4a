import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { WorksItem } from '@/models/entries/WorksItem'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './OtherWorksStrip.module.css'

/** Other works, shown among the comments of a work or a story. */
export const OtherWorksStrip = ({ works }: { works: WorksItem[] }) => (
  <div className={styles.strip}>
    {works.map((work) => (
      <DebouncedTapArea
        key={work.id}
        className={styles.work}
        onTap={() => navigator.push(RouteTable.homeWorkStoryCommentDetailPage, { model: work, from: 'detail' })}
      >
        <NetworkImageView
          address={work.imgs?.[0]?.img_url}
          imageType={QVImageType.photo_wall_400}
          width={166}
          height={111}
          borderRadius={10}
        />
        <Text size={13} lines={1}>
          {work.title}
        </Text>
      </DebouncedTapArea>
    ))}
  </div>
)
