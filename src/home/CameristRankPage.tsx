/*
 * Shows two rankings as tabs, both narrowed by one category that is chosen in the title bar. The
 * page owns the choice and passes its code down; each CameristRankList has a bloc of its own and
 * turns the code into its loadKey. The menu and the lookup of the code both rely on the order of
 * the cached categories.
 */
import { useState } from 'react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { hasImages } from '@/models/decodeRecord'
import type { CameristSummary } from '@/models/entries/CameristSummary'
import { useFollowedList } from '@/people/useFollowedList'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { useSeriesSettings } from '@/storage/useSeriesSettings'
import { TitleBar } from '@/ui/bars/TitleBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import styles from './CameristRankPage.module.css'
import { CameristRankRow } from './CameristRankRow'
import { HomeApi } from './HomeApi'
import { openItemColumn } from './ItemColumnView'

/**
 * The titles label the tabs and are the keys of the lists, so they must differ. The measure is
 * printed directly before a photographer's popularity.
 */
const rankings = [
  { title: '每日人气', rank_type: 2, measure: '星力值', emptyText: '暂无人气榜单数据~' },
  { title: '新人周榜', rank_type: 3, measure: '星力飙升', emptyText: '暂无新人榜单数据~' },
]

const everything = '所有类目'

/** Rankings of photographers: the most popular of the day and the newcomers of the week, in one category or in all. */
export function CameristRankPage() {
  const tabs = useTabs()
  // The index is the place in the menu, where 0 stands for all categories. The code is therefore
  // found at index - 1: with { 1008: '宠物' }, index 1 gives '1008', and index 0 gives undefined.
  const [chosen, setChosen] = useState({ name: everything, index: 0 })
  useSeriesSettings()
  const categories = SeriesSettingsCache.answersTo('category')

  // Names come from the values and codes from the keys of the same object, which JavaScript lists
  // in the same order. Sorting or filtering the menu alone would make a name select another
  // category's code.
  const choose = () =>
    openItemColumn({
      items: [everything, ...Object.values(categories)],
      onChosen: (name, index) => setChosen({ name, index }),
    })
  return (
    <PageScaffold
      bar={
        <TitleBar
          flat
          title="摄影师排行榜"
          actions={
            <DebouncedTapArea className={styles.category} data-small onTap={choose}>
              {chosen.name}
            </DebouncedTapArea>
          }
        />
      }
    >
      <RoundUnderlineTabIndicator
        tabs={tabs}
        titles={rankings.map(({ title }) => title)}
        underTitle
        inset={0}
        className={styles.tabs}
      />
      <TabPager tabs={tabs}>
        {rankings.map((ranking) => (
          <CameristRankList key={ranking.title} {...ranking} category={Object.keys(categories)[chosen.index - 1]} />
        ))}
      </TabPager>
    </PageScaffold>
  )
}

interface CameristRankListProps {
  rank_type: number
  measure: string
  emptyText: string
  /** The code of the category. Undefined: all categories. */
  category: string | undefined
}

function CameristRankList({ rank_type, measure, emptyText, category }: CameristRankListProps) {
  const bloc = useOwned(
    () =>
      new PagedListBloc(new HomeApi(), '/main/camerist_rank/', {
        // The signed-in user stands first, also without pictures. This drops the same user further down.
        idOf: ({ username }: CameristSummary) => username,
        // The current user is read at each check, not once when the bloc is made.
        keep: (camerist) => hasImages(camerist) || camerist.username === AppGlobals.currentUser?.username,
      }),
  )
  useFollowedList(bloc)
  // Without a category the field is left out altogether: { rank_type: 2 } against { rank_type: 2,
  // category: '1008' }.
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={category ? { rank_type, category } : { rank_type }}
      emptyText={emptyText}
      buildItem={(camerist: CameristSummary) => <CameristRankRow camerist={camerist} measure={measure} />}
    />
  )
}
