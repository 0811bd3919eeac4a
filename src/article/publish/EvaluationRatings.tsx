import { StarRatingRow } from '@/ui/controls/StarRatingRow'
import styles from './EvaluationRatings.module.css'

const aspects = ['摄影师', '化妆造型', '后期精修', '沟通交流']

interface EvaluationRatingsProps {
  /** The overall rating first, then one for each aspect. */
  stars: string[]
  /** A customer also rates each part of the service. */
  isLong: boolean
  onChange: (stars: string[]) => void
}

/** Rows of stars, each below what it rates. */
export function EvaluationRatings({ stars, isLong, onChange }: EvaluationRatingsProps) {
  const labels = [`综合服务（${stars[0]}）`, ...(isLong ? aspects : [])]
  return labels.map((label, place) => (
    <div key={aspects[place - 1] ?? 'all'} className={styles.rating}>
      {label}
      <StarRatingRow
        value={Number(stars[place])}
        onChanged={(value) => onChange(stars.toSpliced(place, 1, String(value)))}
      />
    </div>
  ))
}
