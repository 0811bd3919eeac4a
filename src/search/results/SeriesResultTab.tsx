import { useState } from 'react'
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { CalendarView } from '@/ui/visual/CalendarView'
import { useSelectedIndex } from '@/ui/visual/DropdownTabBar'
import { type ChosenRegion, CityFilterPanel, type PhonePlace, regionTitle } from './CityFilterPanel'
import { FilterColumn } from './FilterColumn'
import { ResultFilters, type ResultTabProps } from './ResultFilters'
import { SeriesResultList } from './SearchResultList'
import { type ChosenStyle, StyleFilterPanel } from './StyleFilterPanel'
import { isFiltering, type SearchFilter } from './searchFilter'

/** All with the highest or newest first. By grade alone is "1": else what fits the words best comes before. */
const orders = [
  { title: '智能', order_by: 'grade', desc: '0' },
  { title: '销量', order_by: 'sales', desc: '0' },
  { title: '评分', order_by: 'grade', desc: '1' },
  { title: '上新', order_by: 'upload_tm', desc: '1' },
] as const

interface Choices {
  order: (typeof orders)[number]
  /** Like "2026-05-02". */
  day?: string
  style?: ChosenStyle
  region?: ChosenRegion
  filter?: SearchFilter
}

/** Codes of styles and regions go with the words. */
function queryOf(word: string, { order, day, style, region, filter }: Choices) {
  const { order_by, desc } = order
  return {
    keywords: [word, style?.code, region?.at(-1)?.code].filter(Boolean).join(' '),
    order_by,
    desc,
    ...(day && { tm: day.replaceAll('-', '') }),
    ...filter,
  }
}

/** The series that a word finds, to be sorted and narrowed down. */
export function SeriesResultTab({ word, place, ...frame }: ResultTabProps & { place: PhonePlace }) {
  const controller = useSelectedIndex()
  const [choices, setChoices] = useState<Choices>({ order: orders[0] })
  const { order, day, style, region, filter } = choices
  const choose = (choice: Partial<Choices>) => {
    setChoices((present) => ({ ...present, ...choice }))
    controller.hide()
  }
  const openFilter = async () => {
    const chosen = await navigator.push(RouteTable.homeSearchFilterPage, { filter_map: filter })
    if (chosen) choose({ filter: chosen as SearchFilter })
  }
  const [year, month] = day?.split('-').map(Number) ?? []
  return (
    <>
      <ResultFilters
        {...frame}
        controller={controller}
        filters={[
          {
            title: order.title,
            isActive: true,
            height: 192,
            content: (
              <FilterColumn
                ticked
                names={orders.map(({ title }) => title)}
                chosen={orders.indexOf(order)}
                onTap={(index) => choose({ order: orders[index] })}
              />
            ),
          },
          {
            title: formatChineseDate(day, DateFormat.ZH_MONTH_DAY) ?? '日期',
            isActive: day !== undefined,
            height: 328,
            content: (
              <CalendarView
                selectedDates={day ? [day] : []}
                year={year}
                month={month}
                startDate={DateUtil.today()}
                // Tapped again, it is taken off.
                onChanged={([tapped]) => choose({ day: tapped === day ? undefined : tapped })}
              />
            ),
          },
          {
            title: style?.title ?? '风格',
            isActive: style !== undefined,
            height: 360,
            content: <StyleFilterPanel chosen={style} onChosen={(style) => choose({ style })} />,
          },
          {
            title: regionTitle(region),
            isActive: region !== undefined,
            height: 480,
            content: <CityFilterPanel place={place} chosen={region} onChosen={(region) => choose({ region })} />,
          },
          { title: '筛选', isActive: filter !== undefined && isFiltering(filter), onTap: openFilter },
        ]}
      />
      <SeriesResultList
        query={queryOf(word, choices)}
        scroller={frame.scroller}
        isNarrowed={Boolean(day || style || region?.length || (filter && isFiltering(filter)))}
      />
    </>
  )
}
