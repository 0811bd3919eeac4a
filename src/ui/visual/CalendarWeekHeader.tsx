import styles from './CalendarWeekHeader.module.css'

/** The names of the weekdays above a month's days, whose weeks begin on Sunday. */
export const CalendarWeekHeader = ({ className = '' }: { className?: string }) => (
  <div className={`${styles.week} ${className}`}>
    {[...'日一二三四五六'].map((name) => (
      <span key={name}>{name}</span>
    ))}
  </div>
)
