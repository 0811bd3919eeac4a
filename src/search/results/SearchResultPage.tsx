import { useRef, useState } from 'react'
import { askForSearch } from '@/search/askForSearch'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { CollapsingTabs } from '@/ui/visual/CollapsingTabs'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { type TabController, useTabIndex, useTabs } from '@/ui/visual/TabController'
import { type PhonePlace, usePhonePlace } from './CityFilterPanel'
import { UsersResultTab } from './SearchResultList'
import styles from './SearchResultPage.module.css'
import { SeriesResultTab } from './SeriesResultTab'
import { WorksResultTab } from './WorksResultTab'

interface SearchResultPageProps {
  search_key: string
  /** Called with each word that is searched for on this page. */
  callback?: (word: string) => void
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/homeDropdownSearchPage': SearchResultPageProps
  }
}

/** The search results for a word: works, series and users. The field at the top starts another search. */
export function SearchResultPage({ search_key, callback }: SearchResultPageProps) {
  const [{ word, count }, setSearch] = useState({ word: search_key, count: 0 })
  const tabs = useTabs()
  const place = usePhonePlace()
  const searchOn = () =>
    askForSearch((next) => {
      setSearch({ word: next, count: count + 1 })
      callback?.(next)
    })
  // The key resets filters and lists with each search, also for the same word: the last search may have failed without a network.
  return <SearchResults key={count} word={word} tabs={tabs} place={place} onSearch={searchOn} />
}

interface SearchResultsProps {
  word: string
  tabs: TabController
  place: PhonePlace
  onSearch: () => void
}

function SearchResults({ word, tabs, place, onSearch }: SearchResultsProps) {
  const scroller = useRef<HTMLDivElement>(null)
  const [row, setRow] = useState<HTMLElement | null>(null)
  const index = useTabIndex(tabs)
  const frameOf = (tab: number) => ({ word, scroller, row: index === tab ? row : null })
  return (
    <CollapsingTabs
      tabs={tabs}
      scroller={scroller}
      header={
        <div className={styles.header}>
          <div className={styles.search}>
            <SearchInputBar value={word} onTap={onSearch} trailing={<CancelButton />} />
          </div>
          <RoundUnderlineTabIndicator
            tabs={tabs}
            titles={['作品', '摄影服务', '用户']}
            underTitle
            inset={2}
            className={styles.tabs}
          />
        </div>
      }
      row={<div ref={setRow} />}
    >
      <WorksResultTab {...frameOf(0)} place={place} />
      <SeriesResultTab {...frameOf(1)} place={place} />
      <UsersResultTab word={word} scroller={scroller} />
    </CollapsingTabs>
  )
}
