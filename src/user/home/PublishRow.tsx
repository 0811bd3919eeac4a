/*
 * Draws two buttons side by side: the first shows the given title and leaves its action to the
 * caller, the second opens the series activity page whatever the title is. Both use a debounced
 * tap area.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './PublishRow.module.css'

/** The row above a photographer's own works or series that publishes another one. */
export function PublishRow({ title, onTap }: { title: string; onTap: () => void }) {
  return (
    <div className={styles.row}>
      <DebouncedTapArea className={styles.publish} onTap={onTap}>
        <img src={AppImages.add} alt="" />
        {title}
      </DebouncedTapArea>
      <DebouncedTapArea
        data-small
        className={styles.guide}
        onTap={() => navigator.push(RouteTable.userSeriesActivityPage)}
      >
        免佣攻略
      </DebouncedTapArea>
    </div>
  )
}
