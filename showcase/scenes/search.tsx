import { ChooseTagsPage, SearchTagsPage } from '@/search/ChooseTagsPage'
import { OrderSearchPage } from '@/search/OrderSearchPage'
import { SearchFilterPage } from '@/search/SearchFilterPage'
import { SearchInputPage } from '@/search/SearchInputPage'
import { SearchResultPage } from '@/search/SearchResultPage'
import type { SceneGroup } from '../Scene'

const pages = { '/searchPage': SearchInputPage, '/homeSearchFilterPage': SearchFilterPage }

export const group: SceneGroup = {
  title: '搜索',
  scenes: [
    { name: 'SearchInputPage', view: <SearchInputPage hint_text="文艺写真" /> },
    { name: 'SearchResultPage', pages, view: <SearchResultPage search_key="毕业照" /> },
    { name: 'SearchFilterPage', view: <SearchFilterPage /> },
    {
      name: 'ChooseTagsPage',
      view: <ChooseTagsPage tags={['日系', '西湖']} />,
    },
    { name: 'SearchTagsPage', view: <SearchTagsPage tag="日系" /> },
    { name: 'OrderSearchPage', view: <OrderSearchPage /> },
  ],
}
