import { VList } from 'virtua'
import type { CircleItem } from '@/models/entries/CircleItem'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { usePageView } from '@/ui/visual/usePageView'
import type { CircleListBloc } from './CircleListBloc'
import styles from './CircleStripList.module.css'

interface CircleStripListProps {
  /** Loaded when the strip is first shown; `load` loads it anew. */
  bloc: CircleListBloc
  onTap: (circle: CircleItem) => void
}

/** Circles side by side. */
export function CircleStripList({ bloc, onTap }: CircleStripListProps) {
  const { view, reload } = usePageView({ bloc })
  if (view.phase === 'failed') {
    return (
      <button type="button" className={styles.failed} onClick={() => reload()}>
        加载失败!点击重试!
      </button>
    )
  }
  if (view.phase === 'empty') return null
  if (view.phase !== 'content') {
    return (
      <div className={styles.waiting}>
        <span />
        <span />
        <span />
        <span />
      </div>
    )
  }
  return (
    <div className={styles.strip}>
      <VList horizontal itemSize={108} className={styles.row}>
        {(view.items as CircleItem[]).map((circle, place) => (
          <DebouncedTapArea
            key={circle.circle_name}
            className={styles.circle}
            data-first={place === 0 || undefined}
            onTap={() => onTap(circle)}
          >
            <NetworkImageView
              address={circle.imgs?.[0]?.img_url}
              imageType={QVImageType.nomal}
              width={75}
              borderRadius={10}
            />
            <Text size={11} color={colors.white} weight="medium" lines={1} className={styles.name}>
              {`#${circle.circle_name ?? ''}`}
            </Text>
          </DebouncedTapArea>
        ))}
      </VList>
    </div>
  )
}
