import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import type { CircleItem } from '@/models/entries/CircleItem'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { askForCircle } from './askForCircle'
import { CircleCardView } from './CircleCardView'
import { CircleListBloc } from './CircleListBloc'

interface CircleSearchResultPageProps {
  searchKey: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/exploreCircleSearchResult': CircleSearchResultPageProps
  }
}

/** The circles whose name contains a word. The field at the top starts another search. */
export function CircleSearchResultPage(props: CircleSearchResultPageProps) {
  const [searchKey, setSearchKey] = useState(props.searchKey)
  const bloc = useOwned(() => new CircleListBloc('/works/one_circle_base/'))
  const search = (word: string) => {
    // Load again for the same word, too: the last search may have failed without a network.
    if (word === searchKey) bloc.load(word)
    setSearchKey(word)
  }
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={searchKey}
      emptyText="暂无相关搜索记录~"
      buildTopBar={() => (
        <TitleBar flat middle={<SearchInputBar value={searchKey} onTap={() => askForCircle(search)} />} />
      )}
      buildItem={(circle: CircleItem) => <CircleCardView circle={circle} />}
    />
  )
}
