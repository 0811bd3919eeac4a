import { showToast } from '@/platform/showToast'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './BookingSlotView.module.css'

interface BookingSlotViewProps {
  start?: string
  end?: string
  onStartTap: () => void
}

const explainEnd = () => showToast('请选择开始时间,系统将为您确认结束时间')

/** From when to when a shoot lasts. The customer chooses its start, the end follows. */
export const BookingSlotView = ({ start, end, onStartTap }: BookingSlotViewProps) => (
  <div className={styles.slot}>
    <DebouncedTapArea onTap={onStartTap}>
      <span data-chosen={Boolean(start)}>{start ?? '开始时间'}</span>
    </DebouncedTapArea>
    <i />
    <DebouncedTapArea onTap={explainEnd}>
      <span data-chosen={Boolean(end)}>{end ?? '结束时间'}</span>
    </DebouncedTapArea>
  </div>
)
