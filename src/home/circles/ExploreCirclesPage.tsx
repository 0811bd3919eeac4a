import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { CircleItem } from '@/models/entries/CircleItem'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { rem } from '@/ui/rem'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { QVScrollViewType, RefreshListPage } from '@/ui/visual/RefreshListPage'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabIndex, useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import { askForCircle } from './askForCircle'
import { CircleCardView } from './CircleCardView'
import { CircleListBloc } from './CircleListBloc'
import styles from './ExploreCirclesPage.module.css'

const search = () => askForCircle((searchKey) => navigator.push(RouteTable.exploreCircleSearchResult, { searchKey }))

/** The second main tab: the circles that the user has joined, and those still to discover. */
export function ExploreCirclesPage() {
  const tabs = useTabs()
  const isDark = useTabIndex(tabs) === 1
  return (
    <div className={styles.page} data-dark={isDark || undefined}>
      <header className={styles.header}>
        <RoundUnderlineTabIndicator tabs={tabs} titles={['关注', '发现']} inset={10} className={styles.tabs} />
        <SearchInputBar height={35} hint="搜索「写真」试试" className={styles.search} onTap={search} />
      </header>
      <main className={styles.lists}>
        <TabPager tabs={tabs}>
          <JoinedCirclesList />
          <DiscoverCirclesList />
        </TabPager>
      </main>
    </div>
  )
}

function JoinedCirclesList() {
  const bloc = useOwned(() => new CircleListBloc('/works/focus_circles/'))
  return (
    <RefreshListPage
      bloc={bloc}
      needsLogin
      emptyText="您还没有加入星球哟~"
      buildItem={(circle: CircleItem) => <CircleCardView circle={circle} />}
    />
  )
}

/** Top margins of the first three circles, so that they are staggered. */
const drops = [66, 30, 66]

function DiscoverCirclesList() {
  const bloc = useOwned(() => new CircleListBloc('/works/unfocus_circles/'))
  return (
    <div className={styles.night}>
      <RefreshListPage
        bloc={bloc}
        className={styles.planets}
        scrollViewType={QVScrollViewType.waterfall}
        buildItem={(circle: CircleItem, index) => <Planet circle={circle} drop={drops[index]} />}
      />
    </div>
  )
}

function Planet({ circle, drop = 0 }: { circle: CircleItem; drop?: number }) {
  return (
    <DebouncedTapArea
      className={styles.planet}
      style={{ marginTop: rem(drop) }}
      onTap={() => navigator.push(RouteTable.exploreCircleDetail, { model: circle })}
    >
      <NetworkImageView address={circle.imgs?.[0]?.img_url} imageType={QVImageType.nomal_circle_200} width={94} />
      <Text size={12} weight="heavy" lines={1} className={styles.name}>
        {`#${circle.circle_name ?? ''}`}
      </Text>
      <Text size={9}>{`热度 ${circle.circle_cnt ?? 0}`}</Text>
    </DebouncedTapArea>
  )
}
