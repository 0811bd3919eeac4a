import { showToast } from '@/platform/showToast'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './BookingSlotView.module.css'

interface BookingSlotViewProps {
  start?: string
  end?: string
  onStartTap: () => void
}

const explainEnd = () => showToast('请选择开始时间,系统将为您确认结束时间')

/** Begin and end of a shoot. The customer chooses the begin, the end follows from the package. */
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
