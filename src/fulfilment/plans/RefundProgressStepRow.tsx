import styles from './RefundProgressStepRow.module.css'

interface RefundProgressStepRowProps {
  title: string
  time?: string
  /** May have several lines. */
  description?: string
  /** Icon of the last step of a refund. Without it, a line leads on to the next step. */
  endIcon?: string
}

/** A step in the progress of a refund. */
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
