import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { CircleItem } from '@/models/entries/CircleItem'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView } from '@/ui/visual/NetworkImageView'
import styles from './CircleCardView.module.css'

/** A circle in a list: name, numbers of members and works, description and pictures. A tap opens it. */
export function CircleCardView({ circle }: { circle: CircleItem }) {
  const { circle_name, num, count, desc, imgs = [] } = circle
  return (
    <DebouncedTapArea
      className={styles.card}
      onTap={() => navigator.push(RouteTable.exploreCircleDetail, { model: circle })}
    >
      {circle_name && (
        <Text size={17} color={colors.dark} weight="bold" lines={1}>
          {`#${circle_name}`}
        </Text>
      )}
      <Text size={12}>{`${num || 0}人参加星球 ${count || 0}张作品`}</Text>
      {desc && (
        <Text size={13} color={colors.secondary} lines={2}>
          {desc}
        </Text>
      )}
      {imgs.length > 0 && (
        <span className={styles.pictures}>
          {imgs.map(({ img_url }) => (
            <NetworkImageView key={img_url} address={img_url} width={156} />
          ))}
        </span>
      )}
    </DebouncedTapArea>
  )
}
