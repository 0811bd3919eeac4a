import { DateUtil } from '@/core/DateUtil'
import { dayWheels } from '@/ui/dialogs/dayWheels'
import { showWheels } from '@/ui/dialogs/showWheels'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './AdminDayLine.module.css'

/** The server has no data of earlier days. */
const firstDay = '2020-06-05'

interface AdminDayLineProps {
  /** Like "2026-05-02". */
  day: string
  onChange: (day: string) => void
}

/** The day that a page shows. A tap lets the user choose another one. */
export function AdminDayLine({ day, onChange }: AdminDayLineProps) {
  const choose = async () => {
    const wheels = dayWheels(firstDay, DateUtil.today())
    const chosen = await showWheels({ title: '请选择日期', wheels, start: day.split('-') })
    if (chosen) onChange(chosen.join('-'))
  }
  return (
    <DebouncedTapArea className={styles.day} aria-label={`日期 ${day}`} onTap={choose}>
      {day}
    </DebouncedTapArea>
  )
}
