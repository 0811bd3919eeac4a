import { useEffect, useRef } from 'react'
import { openForUser, requireLogin } from '@/auth/requireLogin'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { DataState, InitialState, ResultState, TripleState } from '@/core/bloc/states'
import { useBlocListener, useOwned } from '@/core/bloc/useBloc'
import { FollowChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTab, showTab } from '@/models/mainTabs'
import { showToast } from '@/platform/showToast'
import { askForSearch } from '@/search/askForSearch'
import { fetchHintWords, SearchHintBar } from '@/search/SearchHintBar'
import { addSearchRecord } from '@/search/SearchHistoryStore'
import { AppImages } from '@/ui/AppImages'
import { useHasArrived } from '@/ui/visual/AppPageRoute'
import { CollapsingTabs, scrollToStart } from '@/ui/visual/CollapsingTabs'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PullArea } from '@/ui/visual/PullArea'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { useNetworkReturn } from '@/ui/visual/useNetworkReturn'
import { BestTodayStrip, fetchBestToday } from './BestTodayStrip'
import { CircleListBloc } from './circles/CircleListBloc'
import { CircleStripList } from './circles/CircleStripList'
import { fetchBanners, HomeBannerCarousel } from './HomeBannerCarousel'
import { FollowFeedList, NearbyFeedList, openFeeds, RecommendFeedList } from './HomeFeedLists'
import styles from './HomePage.module.css'
import { HomeTopBar } from './HomeTopBar'
import { useFollowNews } from './useFollowNews'

/** Index of the banner that opens the invitations. All others open the search. */
const invitationBanner = 1
const followTab = 1
const nearbyTab = 2

/** Milliseconds that a pull shows its spinner. A slower list appears later. */
const refreshTime = 1000

const openSearch = (hint_text?: string) =>
  askForSearch((search_key) => {
    navigator.push(RouteTable.homeDropdownSearchPage, { search_key, callback: addSearchRecord })
    addSearchRecord(search_key)
  }, hint_text)

const openInvitations = () => navigator.push(RouteTable.homeInvitationActivityPage, { index: 0 })

function openBanner(index: number) {
  if (index === invitationBanner) openForUser(openInvitations)
  else requireLogin(() => openSearch())
}

interface HomePageProps {
  /** Offers a newer version of the app. Called at the start and at each pull. */
  checkForUpdate: () => void
}

/** The first main tab: search, banners, the photographer of the day, circles, and three feeds. */
export function HomePage({ checkForUpdate }: HomePageProps) {
  const { hints, banners, best, circles, feeds } = useHolders()
  const [recommended, followed, nearby] = feeds
  const scroller = useRef<HTMLDivElement>(null)
  const tabs = useTabs()
  const { hasNews, markSeen } = useFollowNews(tabs, followTab, async () => {
    // The list loads by itself when it is first shown.
    if (followed.state instanceof InitialState) return
    await followed.load()
    // New entries are at the top, so the old scroll position would hide them.
    if (tabs.state.index === followTab) scrollToStart(scroller.current)
  })

  useEvent(FollowChangedEvent, () => {
    // The feed was empty: the first follow brings entries.
    if (followed.state instanceof ResultState) followed.load()
  })

  const hasArrived = useHasArrived()
  useEffect(() => {
    if (hasArrived) checkForUpdate()
  }, [hasArrived, checkForUpdate])

  const loadHeader = () => {
    banners.load()
    best.load()
    if (!hints.data || hints.data.length < 2) hints.load()
  }
  // The lists reload by themselves when the network returns.
  useNetworkReturn(true, () => {
    if (!banners.data || best.state instanceof TripleState) loadHeader()
  })
  // The server was away, and the user has loaded the list again.
  const wasAway = useRef(false)
  useBlocListener(recommended, (state) => {
    const isBack = wasAway.current && state instanceof DataState
    wasAway.current = state instanceof TripleState
    if (!isBack) return
    if (banners.state instanceof TripleState) loadHeader()
    if (circles.state instanceof TripleState) circles.load()
  })

  const refresh = async () => {
    checkForUpdate()
    loadHeader()
    circles.load()
    const { index } = tabs.state
    if (index === followTab) markSeen()
    // Guests see the login on this tab, and no feed.
    const feed = index === followTab && !AppGlobals.currentUser ? undefined : feeds[index]
    feed?.load().then(() => {
      if (feed.state instanceof TripleState) showToast(feed.state.message ?? '')
    })
    await new Promise((resolve) => setTimeout(resolve, refreshTime))
    return true
  }

  const titles = [
    '推荐',
    <span key="followed" className={styles.followTitle} data-news={hasNews || undefined}>
      关注
    </span>,
    '周边',
  ]
  return (
    <>
      {/* Pull to refresh belongs to the whole page, not to one of its lists. */}
      <PullArea scroller={scroller} onRefresh={refresh} />
      <CollapsingTabs
        tabs={tabs}
        scroller={scroller}
        header={
          <>
            <HomeTopBar />
            <div className={styles.search}>
              <SearchHintBar bloc={hints} onTap={(word) => requireLogin(() => openSearch(word))} />
            </div>
            <HomeBannerCarousel bloc={banners} onTap={openBanner} />
            <BestTodayStrip bloc={best} onTap={() => navigator.push(RouteTable.homeCameristTopPage)} />
            <DebouncedTapArea
              className={styles.circlesTitle}
              onTap={() => requireLogin(() => showTab(MainTab.circles))}
            >
              星球圈子
              <img src={AppImages.rightArrow} alt="" />
            </DebouncedTapArea>
            <div className={styles.circles}>
              <CircleStripList
                bloc={circles}
                onTap={(model) => navigator.push(RouteTable.exploreCircleDetail, { model })}
              />
            </div>
          </>
        }
        row={
          <div className={styles.row}>
            <RoundUnderlineTabIndicator tabs={tabs} titles={titles} className={styles.tabs} />
            <DebouncedTapArea
              className={styles.searchButton}
              aria-label="搜索"
              onTap={() => requireLogin(() => openSearch())}
            >
              <img src={AppImages.search} alt="" />
            </DebouncedTapArea>
          </div>
        }
      >
        <RecommendFeedList bloc={recommended} scroller={scroller} />
        <FollowFeedList bloc={followed} scroller={scroller} />
        <NearbyFeedList bloc={nearby} scroller={scroller} tabs={tabs} tab={nearbyTab} />
      </CollapsingTabs>
    </>
  )
}

/** The state holders of the page. Feeds and circles load by themselves when they come into sight. */
function useHolders() {
  return useOwned(() => {
    const hints = new RecordBloc(fetchHintWords)
    const banners = new RecordBloc(fetchBanners)
    const best = new RecordBloc(fetchBestToday)
    const circles = new CircleListBloc('/works/unfocus_circles/')
    const feeds = openFeeds()
    for (const holder of [hints, banners, best]) holder.load()
    const close = () => {
      for (const holder of [hints, banners, best, circles, ...feeds]) holder.close()
    }
    return { hints, banners, best, circles, feeds, close }
  })
}
