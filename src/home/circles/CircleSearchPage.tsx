import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import type { CircleItem } from '@/models/entries/CircleItem'
import { SearchHistoryStore } from '@/search/SearchHistoryStore'
import { AppImages } from '@/ui/AppImages'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { CircleCardView } from './CircleCardView'
import { CircleListBloc } from './CircleListBloc'
import styles from './CircleSearchPage.module.css'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/exploreCircleSearchAndHot': undefined
  }
}

/** Remembers the word and hands it to whoever has opened the page. */
function submitSearch(text: string) {
  // The sign that stands before each circle's name is no part of it.
  const word = text.replace(/^[\s#＃]+/, '').trimEnd()
  if (word === '') return
  SearchHistoryStore.addCircleSearch(word)
  navigator.pop(word)
}

/** Asks for a circle's name. Below the field stand the latest searches and the circles with most heat. */
export function CircleSearchPage() {
  const bar = (
    <SearchInputBar
      hint="搜索「星球」试试"
      autoFocus
      onSearch={submitSearch}
      trailing={
        <button type="button" data-small className={styles.cancel} onClick={() => navigator.pop()}>
          取消
        </button>
      }
    />
  )
  return (
    <PageScaffold bar={<TitleBar leading={null} middle={bar} flat />}>
      <HotCirclesList />
    </PageScaffold>
  )
}

function HotCirclesList() {
  const bloc = useOwned(() => new CircleListBloc('/works/hot_circles/'))
  return (
    <RefreshListPage
      bloc={bloc}
      // Another page would bring the same circles.
      pullUpEnabled={false}
      emptyText="该星球还没有最热作品哟~"
      header={
        <>
          <RecentSearchView onTap={submitSearch} />
          <h2 className={styles.heading}>热门星球</h2>
        </>
      }
      buildItem={(circle: CircleItem) => <CircleCardView circle={circle} />}
    />
  )
}

function RecentSearchView({ onTap }: { onTap: (word: string) => void }) {
  const [words, setWords] = useState(SearchHistoryStore.circleSearchRecords)
  if (words.length === 0) return null
  const clear = () => {
    SearchHistoryStore.clearCircleSearches()
    setWords([])
  }
  return (
    <section>
      <RowTile
        className={styles.row}
        middle={<h2 className={styles.heading}>最近搜索</h2>}
        trailing={
          <DebouncedTapArea data-small className={styles.clear} aria-label="清空最近搜索" onTap={clear}>
            <img src={AppImages.searchDelete} alt="" />
          </DebouncedTapArea>
        }
      />
      <div className={styles.words}>
        {words.map((word) => (
          <RowTile
            key={word}
            className={styles.row}
            middle={
              <Text size={16} lines={1}>
                {word}
              </Text>
            }
            onTap={() => onTap(word)}
          />
        ))}
      </div>
    </section>
  )
}
