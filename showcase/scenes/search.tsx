/*
 * Shows the search pages, each with a preset word or tags where it takes them. The result and
 * filter scenes refresh the series settings through `open`.
 */
import { ChooseTagsPage, SearchTagsPage } from '@/search/ChooseTagsPage'
import { OrderSearchPage } from '@/search/OrderSearchPage'
import { SearchFilterPage } from '@/search/results/SearchFilterPage'
import { SearchResultPage } from '@/search/results/SearchResultPage'
import { SearchInputPage } from '@/search/SearchInputPage'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import type { SceneGroup } from '../Scene'

/**
 * Routes given to the result scene, so that it can move on to the input and filter pages. The keys
 * must equal the paths the app navigates to.
 */
const pages = { '/searchPage': SearchInputPage, '/homeSearchFilterPage': SearchFilterPage }

/** The app loads these settings when it starts. */
const open = () => SeriesSettingsCache.refresh()

export const group: SceneGroup = {
  title: '搜索',
  scenes: [
    { name: 'SearchInputPage', view: <SearchInputPage hint_text="文艺写真" /> },
    { name: 'SearchResultPage', pages, open, view: <SearchResultPage search_key="毕业照" /> },
    { name: 'SearchFilterPage', open, view: <SearchFilterPage /> },
    {
      name: 'ChooseTagsPage',
      view: <ChooseTagsPage tags={['日系', '西湖']} />,
    },
    { name: 'SearchTagsPage', view: <SearchTagsPage tag="日系" /> },
    { name: 'OrderSearchPage', view: <OrderSearchPage /> },
  ],
}
