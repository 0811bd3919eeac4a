/*
 * Lets the user edit a copy of the search filter and hands it back through the navigator. The copy
 * lives in the page's state, and each control merges its change into it, so the opener learns
 * nothing, not even of 清除, until 确定 pops the whole filter. The groups of options are drawn from
 * the cached series settings, with codes as values and labels as text.
 */
import { Slider } from 'antd-mobile'
import { AddCircleOutline, MinusCircleOutline } from 'antd-mobile-icons'
import { useState } from 'react'
import { noPriceCap } from '@/agreed/prices'
import { navigator } from '@/core/navigator'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { useSeriesSettings } from '@/storage/useSeriesSettings'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './SearchFilterPage.module.css'
import { clearedFilter, filterGroups, noFilter, type OptionKey, type SearchFilter } from './searchFilter'

interface SearchFilterPageProps {
  /** The result of the last visit. */
  filter_map?: SearchFilter
}

declare module '@/core/navigator' {
  // Merges this route into the navigator's own interface, so that the arguments of a push to it
  // are typed by the page's props.
  interface RouteArguments {
    '/homeSearchFilterPage': SearchFilterPageProps
  }
}

/**
 * A cap at noPriceCap counts as no cap. With a cap below it, 200 and 500 give "200–500元". Without
 * a cap, a floor of 200 gives "200元以上" if it is above the default floor, and the default floor
 * itself gives 不限.
 */
function priceText({ price_floor, price_cap }: SearchFilter) {
  if (price_cap < noPriceCap) return `${price_floor}–${price_cap}元`
  return price_floor > noFilter.price_floor ? `${price_floor}元以上` : '不限'
}

/** Asks for filters by price and by what a series offers. Closes with the whole filter after 确定, else without a result. */
export function SearchFilterPage({ filter_map }: SearchFilterPageProps) {
  // The defaults go first, so that every field is set even on a first visit without `filter_map`.
  // The prop is read just once, when the page is created.
  const [filter, setFilter] = useState<SearchFilter>({ ...noFilter, ...filter_map })
  const hasSettings = useSeriesSettings().category !== undefined
  // Merges into the present state, so that fields not named in the choice keep their values.
  const change = (choice: Partial<SearchFilter>) => setFilter((present) => ({ ...present, ...choice }))
  const toggle = (key: OptionKey, code: string) => {
    // A new code goes to the end and a removed one leaves the others in place. From [a, b], a tap
    // on a gives [b], and another tap on a gives [b, a].
    const codes = filter[key]
    change({ [key]: codes.includes(code) ? codes.filter((other) => other !== code) : [...codes, code] })
  }
  /** A group that the server does not offer, or has not sent yet, is left out. */
  const optionsOf = (key: OptionKey) => {
    const { title, group } = filterGroups[key]
    // Codes that are whole numbers, like "1001", come in ascending order here, whatever order they
    // were stored in, because that is how JavaScript lists such keys.
    const answers = Object.entries(SeriesSettingsCache.answersTo(group))
    return (
      answers.length > 0 && (
        <section className={styles.section}>
          <h2 className={styles.heading}>{title}</h2>
          <div className={styles.options}>
            {answers.map(([code, label]) => (
              <button
                key={code}
                type="button"
                data-small
                aria-pressed={filter[key].includes(code)}
                onClick={() => toggle(key, code)}
              >
                {label}
              </button>
            ))}
          </div>
        </section>
      )
    )
  }
  const { flash_order, price_floor, price_cap, peoples } = filter
  return (
    <PageScaffold
      scrolls
      bar={
        <TitleBar
          title="筛选条件"
          actions={
            <PillButton size={12} height={26} color={colors.faint} onTap={() => setFilter(clearedFilter)}>
              清除
            </PillButton>
          }
        />
      }
      bottom={
        <div className={styles.confirm}>
          <StyledButton height={40} size={14} onTap={() => navigator.pop(filter)}>
            确定
          </StyledButton>
        </div>
      }
    >
      <section className={styles.section}>
        <button
          type="button"
          className={styles.flash}
          aria-pressed={flash_order}
          onClick={() => change({ flash_order: !flash_order })}
        >
          闪订
          <small>无需等待摄影师确认即刻预订心仪摄影服务</small>
        </button>
      </section>
      <section className={styles.section}>
        <h2 className={styles.heading}>
          价格范围 <span>{priceText(filter)}</span>
        </h2>
        <Slider
          range
          className={styles.slider}
          step={10}
          max={noPriceCap}
          value={[price_floor, price_cap]}
          onChange={(range) => {
            // The cast holds because the `range` prop makes the slider report a pair, lower end
            // first. Both ends are stored in one change, so the price text does not mix an old end
            // with a new one.
            const [price_floor, price_cap] = range as [number, number]
            change({ price_floor, price_cap })
          }}
        />
      </section>
      {optionsOf('sence')}
      {optionsOf('type')}
      {optionsOf('addtional')}
      {/* Comes together with the groups above, which would push it down under the user's finger. */}
      <section className={styles.section} hidden={!hasSettings}>
        <h2 className={styles.heading}>
          拍摄人数
          <div className={styles.people}>
            <button
              type="button"
              data-small
              aria-label="减少"
              disabled={peoples === 0}
              onClick={() => change({ peoples: peoples - 1 })}
            >
              <MinusCircleOutline />
            </button>
            <output>{peoples}</output>
            <button type="button" data-small aria-label="增加" onClick={() => change({ peoples: peoples + 1 })}>
              <AddCircleOutline />
            </button>
          </div>
        </h2>
      </section>
      {optionsOf('client')}
    </PageScaffold>
  )
}
