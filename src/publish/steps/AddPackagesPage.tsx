/*
 * Edits the list of packages in the series form, with one card for each. Typing, adding and
 * removing all build a new list from the one on show and hand it to `work.change`, so the page
 * keeps no copy of its own. The frame gets the price check for going on and for leaving.
 */
import { AddOutline } from 'antd-mobile-icons'
import { RouteTable } from '@/core/RouteTable'
import { useLatest } from '@/core/useLatest'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { showToast } from '@/platform/showToast'
import { hasFraction, isPackageFilled, isPriceRight, type PackageKey } from '@/publish/packageRules'
import { stepOf } from '@/publish/seriesSteps'
import styles from './AddPackagesPage.module.css'
import { PackageCard } from './PackageCard'
import { SeriesStepFrame } from './SeriesStepFrame'
import { type SeriesStepProps, useSeriesStep } from './useSeriesStep'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/addSetsPage': SeriesStepProps
  }
}

const mostPackages = 4
/**
 * Stands in while the form has no package, so that there is one blank card to type in. It enters
 * the form only with the first change.
 */
const noPackages: readonly SeriesPackage[] = [{}]

/** A shoot lasts for hours or for days: typing one length clears the other. */
const otherLength: Partial<Record<PackageKey, PackageKey>> = { shoot_day: 'shoot_hour', shoot_hour: 'shoot_day' }

/** The packages that customers can order, each with its price. */
export function AddPackagesPage({ series_type }: SeriesStepProps) {
  const work = useSeriesStep(stepOf(RouteTable.addSetsPage), series_type)
  const packages = work.form.packages?.length ? work.form.packages : noPackages
  const change = (next: readonly SeriesPackage[]) => work.change({ packages: [...next] })

  const type = useLatest((place: number, key: PackageKey, text: string) => {
    // At most two digits for a length. A limit of the field itself would cut 1.5 to "1.".
    if (otherLength[key] && /^\d{3}/.test(text)) return
    // Empty text clears only its own field. With `shoot_hour` at '2', typing 1 as `shoot_day`
    // stores '1' there and sets `shoot_hour` to ''.
    const other = text && otherLength[key]
    const changed = { ...packages[place], [key]: text, ...(other && { [other]: '' }) }
    change(packages.with(place, changed))
  })
  // Removing the sole package stores an empty list, and the page falls back to the blank card.
  const remove = useLatest((place: number) => change(packages.toSpliced(place, 1)))
  // Going on asks this only once every package is filled, so a half-filled card brings no price
  // message there. Leaving asks it in either case.
  const checkPrices = () => {
    const areRight = packages.every(isPriceRight)
    if (!areRight) showToast('请检查套餐价格!')
    return areRight
  }
  return (
    <SeriesStepFrame
      work={work}
      warning={packages.some(hasFraction) ? '拍摄时间和各项数量请填写整数' : undefined}
      mayGoOn={() => !packages.every(isPackageFilled) || checkPrices()}
      mayExit={checkPrices}
    >
      <div className={styles.packages}>
        {packages.map((item, place) => (
          <PackageCard
            // biome-ignore lint/suspicious/noArrayIndexKey: a package is called by its place
            key={place}
            item={item}
            place={place}
            marksMissing={work.hasTried}
            onType={type}
            onRemove={remove}
          />
        ))}
        {packages.length < mostPackages && (
          <button type="button" className={styles.add} onClick={() => change([...packages, {}])}>
            添加套餐
            <AddOutline />
          </button>
        )}
      </div>
    </SeriesStepFrame>
  )
}
