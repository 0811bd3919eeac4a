import { useState } from 'react'
import { moneyText } from '@/core/moneyText'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { packagePrice } from './packagePrice'
import styles from './SeriesPackageCard.module.css'

interface SeriesPackageCardProps {
  /** At least one. */
  packages: readonly SeriesPackage[]
  /** Factor of the prices in percent, for days with prices of their own. */
  percent?: number
  /** The chosen package, if the parent keeps the choice. Else this component does, beginning with the first one. */
  chosen?: SeriesPackage
  onPackageChosen?: (chosen: SeriesPackage) => void
}

/** The packages of a series: prices to choose from, and the contents of the chosen one. */
export function SeriesPackageCard({ packages, percent = 100, onPackageChosen, ...props }: SeriesPackageCardProps) {
  const [index, setIndex] = useState(0)
  const chosen = props.chosen ?? packages[index] ?? packages[0]
  if (!chosen) return null
  return (
    <div className={styles.card}>
      <h3 className={styles.title}>{chosen.package_title}</h3>
      <div className={styles.prices}>
        {packages.map((item, place) => (
          <button
            key={item.num ?? place}
            type="button"
            data-small
            aria-pressed={item === chosen}
            onClick={() => {
              setIndex(place)
              onPackageChosen?.(item)
            }}
          >
            <small>¥</small>
            {packagePrice(item.basic_price, [percent])}
          </button>
        ))}
      </div>
      <dl className={styles.contents}>
        {contentsOf(chosen).map(([name, value]) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}

const contentsOf = (item: SeriesPackage): [name: string, value: string][] => [
  ['拍摄时长', item.shoot_hour ? `${item.shoot_hour}小时` : `${item.shoot_day ?? ''}天`],
  ['底片数量', `${item.negative_numbers ?? ''}张`],
  ['精修数量', `${item.refinement_numbers ?? ''}张`],
  ['服装造型', `${item.suit_numbers ?? ''}套`],
  ['精修加片', `${moneyText(item.extra_refinement_per_price)}元/张`],
  ['最多人数', `${item.people_numbers ?? ''}位`],
  ['视频花絮', `${item.video_long ?? ''}秒`],
]
