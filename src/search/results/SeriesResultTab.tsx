/*
 * Lets the user sort and narrow the series found by a word, and turns the choices into the query
 * of the list. All choices live in one state object that changes through `choose`, and queryOf
 * derives the request from it. The open category and the code that replaces the word are kept
 * beside it, so browsing the categories does not search again; the category counts when the next
 * real choice is made.
 */
import { useState } from 'react'
import { sameContent } from '@/core/bloc/sameContent'
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { CalendarView } from '@/ui/visual/CalendarView'
import { useSelectedIndex } from '@/ui/visual/DropdownTabBar'
import { type ChosenRegion, CityFilterPanel, type PhonePlace, regionTitle } from './CityFilterPanel'
import { FilterColumn } from './FilterColumn'
import { ResultFilters, type ResultTabProps } from './ResultFilters'
import { SeriesResultList } from './SearchResultList'
import { type ChosenStyle, StyleFilterPanel } from './StyleFilterPanel'
import { isFiltering, type SearchFilter } from './searchFilter'

/** Without `strictly`, the best match for the words comes before the highest grade. */
const orders = [
  { title: '智能', order_by: 'grade' },
  { title: '销量', order_by: 'sales' },
  { title: '评分', order_by: 'grade', strictly: '1' },
  { title: '上新', order_by: 'upload_tm' },
] as const

interface Choices {
  /**
   * One of the objects in `orders` itself, not a copy, because the ticked row is found with
   * indexOf, which compares identity.
   */
  order: (typeof orders)[number]
  /** "0" until 上新 is chosen for the first time, then always "1". */
  desc: '0' | '1'
  /** Like "2026-05-02". */
  day?: string
  style?: ChosenStyle
  region?: ChosenRegion
  /**
   * Stays undefined until the filter page has been confirmed once.
   */
  filter?: SearchFilter
  /** Codes of style and region, in the order in which they were first chosen. They are sent together with the words. */
  codes: Readonly<{ style?: string; region?: string }>
}

/** The code of the category whose name contains the word, else of such a style in the open category. */
function codeFor(word: string, category: number): string | undefined {
  // With the categories 1001 人像 and 1002 西湖写真, the word 西湖 gives 1002 whichever category is open.
  // If 胶片 is a style of 1002 alone, it gives its code while 1002 is open, and undefined while 1001
  // is. `category` is an index into the same key order that the style panel shows.
  const categories = SeriesSettingsCache.answersTo('category')
  const styles = SeriesSettingsCache.answersTo('style')
  const whole = Object.keys(categories).find((code) => categories[code]?.includes(word))
  const own = SeriesSettingsCache.settings.category?.choose?.[Object.keys(categories)[category] ?? '']
  return whole ?? own?.find((code) => styles[code]?.includes(word))
}

/**
 * For the word 西湖 with code 1002 and region 330000, `keywords` is "1002 330000" and `text` keeps
 * the typed word. Without a code, the word itself leads and `text` is left out. A day like
 * "2026-05-02" is sent as "20260502".
 */
function queryOf(word: string, code: string | undefined, choices: Choices) {
  const { order, desc, day, filter, codes } = choices
  return {
    keywords: [code ?? word, ...Object.values(codes)].join(' '),
    order_by: order.order_by,
    desc,
    ...(day && { tm: day.replaceAll('-', '') }),
    ...filter,
    ...('strictly' in order && { strictly: order.strictly }),
    ...(code && { text: word }),
  }
}

/** The series found by a word, with sorting and filters. */
export function SeriesResultTab({ word, place, ...frame }: ResultTabProps & { place: PhonePlace }) {
  const controller = useSelectedIndex()
  const [choices, setChoices] = useState<Choices>({ order: orders[0], desc: '0', codes: {} })
  const { order, day, style, region, filter, codes } = choices
  /** Index of the category whose styles are shown. */
  const [category, setCategory] = useState(0)
  /** The code that is sent in place of the typed word, if there is one. The first search sends the word itself. */
  const [code, setCode] = useState<string>()
  const choose = (choice: Partial<Choices>) => {
    // Comes before the comparison, so that a tap on the present choice closes the panel too.
    controller.hide()
    const next = { ...choices, ...choice }
    // An equal choice ends here, which spares a search and also leaves the code as it is.
    if (sameContent(next, choices)) return
    setChoices(next)
    // Looked up at the moment of a choice, so the category that is open now decides which styles
    // the word may match.
    setCode(codeFor(word, category))
  }
  const chooseRegion = (region: ChosenRegion) => {
    // If the region has no last level, as for all of China, its code is removed. Otherwise the
    // spread keeps an existing region at its place in the order, while one chosen again after
    // removal goes to the end.
    const { region: _, ...others } = codes
    const regionCode = region.at(-1)?.code
    choose({ region, codes: regionCode ? { ...codes, region: regionCode } : others })
  }
  const openFilter = async () => {
    // The page starts from the last filter. Closing it without 确定 gives no result and leaves the
    // choices alone.
    const chosen = await navigator.push(RouteTable.homeSearchFilterPage, { filter_map: filter })
    if (chosen) choose({ filter: chosen as SearchFilter })
  }
  // "2026-05-02" gives 2026 and 5, so the calendar opens at the chosen day. Without a day, both
  // are undefined.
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
                onTap={(index) => {
                  const order = orders[index]
                  // Orders other than 上新 do not name `desc`, so the merge in `choose` keeps its
                  // present value.
                  if (order) choose({ order, ...(order.order_by === 'upload_tm' && { desc: '1' }) })
                }}
              />
            ),
          },
          {
            title: formatChineseDate(day, DateFormat.ZH_MONTH_DAY) ?? '日期',
            isActive: day !== undefined,
            height: 288,
            content: (
              <CalendarView
                selectedDates={day ? [day] : []}
                year={year}
                month={month}
                startDate={DateUtil.today()}
                cellAspectRatio={1.48}
                onChanged={([day]) => choose({ day })}
              />
            ),
          },
          {
            title: style?.title ?? '风格',
            isActive: style !== undefined,
            height: 360,
            content: (
              <StyleFilterPanel
                category={category}
                onCategory={setCategory}
                chosen={style}
                onChosen={(style) => choose({ style, codes: { ...codes, style: style.code } })}
              />
            ),
          },
          {
            title: regionTitle(region),
            isActive: region !== undefined,
            height: 480,
            content: <CityFilterPanel place={place} chosen={region} onChosen={chooseRegion} />,
          },
          { title: '筛选', isActive: filter !== undefined && isFiltering(filter), onTap: openFilter },
        ]}
      />
      <SeriesResultList query={queryOf(word, code, choices)} scroller={frame.scroller} />
    </>
  )
}
