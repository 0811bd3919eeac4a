import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import type { CircleItem } from '@/models/entries/CircleItem'
import { SearchHistoryStore } from '@/search/SearchHistoryStore'
import { SearchSection } from '@/search/SearchSection'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { CircleCardView } from './CircleCardView'
import { CircleListBloc } from './CircleListBloc'

/** Remembers the word as it was typed, and closes the page with it. */
function submitSearch(word: string) {
  if (word === '') return
  SearchHistoryStore.addCircleSearch(word)
  navigator.pop(word)
}

/** Asks for a circle's name. Below the field are recent searches and the most popular circles. */
export function CircleSearchPage() {
  const bar = <SearchInputBar hint="搜索「星球」试试" autoFocus onSearch={submitSearch} trailing={<CancelButton />} />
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
      // The list comes whole: a further page would have the same circles.
      pullUpEnabled={false}
      emptyText="该星球还没有最热作品哟~"
      header={
        <>
          <RecentSearchView onTap={submitSearch} />
          <SearchSection title="热门星球" />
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
    <SearchSection title="最近搜索" words={words.map((word) => ({ word }))} onTap={onTap} onClear={clear} scrolls />
  )
}
