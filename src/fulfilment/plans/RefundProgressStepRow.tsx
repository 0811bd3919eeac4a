import styles from './RefundProgressStepRow.module.css'

interface RefundProgressStepRowProps {
  title: string
  time?: string
  /** May have several lines. */
  description?: string
  /** Of the step with which a refund has ended. After any other, the line goes on. */
  endIcon?: string
}

/** A step on the way of a refund. */
export function RefundProgressStepRow({ title, time, description, endIcon }: RefundProgressStepRowProps) {
  return (
    <div className={styles.step}>
      <div className={styles.mark}>{endIcon ? <img src={endIcon} alt="" /> : <i />}</div>
      <div className={styles.texts}>
        <h3>
          {title} <time>{time}</time>
        </h3>
        <p>{description}</p>
      </div>
    </div>
  )
}
