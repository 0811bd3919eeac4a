import { showToast } from '@/platform/showToast'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './BookingSlotView.module.css'

interface BookingSlotViewProps {
  start?: string
  end?: string
  /** Without it, both follow from the package. */
  onStartTap?: () => void
}

const explainEnd = () => showToast('请选择开始时间,系统将为您确认结束时间')

/** From when to when a shoot lasts. The customer chooses its start, the end follows. */
export function BookingSlotView({ start, end, onStartTap }: BookingSlotViewProps) {
  return (
    <div className={styles.slot}>
      <DebouncedTapArea className={styles.start} data-chosen={Boolean(start)} disabled={!onStartTap} onTap={onStartTap}>
        {start ?? '开始时间'}
      </DebouncedTapArea>
      <i />
      <DebouncedTapArea data-chosen={Boolean(end)} disabled={!onStartTap} onTap={explainEnd}>
        {end ?? '结束时间'}
      </DebouncedTapArea>
    </div>
  )
}
