/*
 * Runs a paged list of works through its layouts and its circumstances: filled, empty, loading,
 * failed, offline and signed out. Each list scene wraps the list in a component that sets the user
 * and the network in global state, and the list then loads its pages through a PagedListBloc. The
 * pages come from DemoWorksApi unless the scene passes its own source, which can fail or stay
 * pending on purpose. The footer and the pull header are shown apart from a list, with their
 * states given as props.
 */
import type { ReactNode } from 'react'
import { type ListPage, PagedListBloc, type PageSource } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import type { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshHeaderView, type RefreshPhase } from '@/ui/visual/RefreshHeaderView'
import { LoadMoreFooter, QVScrollViewType, RefreshListPage } from '@/ui/visual/RefreshListPage'
import { DemoWorksApi } from '../DemoWorksApi'
import type { Scene, SceneGroup } from '../Scene'
import { States } from '../States'
import styles from './lists.module.css'

/**
 * Both the user who is signed in and the default owner of the listed works.
 */
const photographer = '100000202'
/**
 * Used as the key of the empty list, while the photographer stays signed in.
 */
const beginner = '100000306'

interface WorksProps {
  title: string
  username?: string
  /** Gives the entries in place of the server. */
  source?: PageSource<WorksItem>
  /**
   * Limited to the layouts that have an entry in views, so a layout without an item component does
   * not compile.
   */
  type?: keyof typeof views
}

function Works({ title, username = photographer, source, type = QVScrollViewType.list }: WorksProps) {
  // The source is chosen when the bloc is created. The path is the same in every scene, and idOf
  // tells the bloc which field identifies a work.
  const bloc = useOwned(
    () => new PagedListBloc(source ?? new DemoWorksApi(), '/usr/works_show/', { idOf: (work) => work.id }),
  )
  // The capital letter is needed: JSX would take a lowercase name for an HTML element. The table
  // stands further down in the module, which works because this runs on render, after the module
  // has loaded.
  const Item = views[type]
  // The username goes in as the loadKey and is what sets the empty list apart from the first one.
  // The gridDelegate is passed for every layout, while the class differs between the plain list
  // and the two layouts with columns.
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={username}
      buildTopBar={() => <TitleBar title={title} />}
      buildItem={(work: WorksItem) => <Item work={work} />}
      scrollViewType={type}
      gridDelegate={{ columns: 2, ratio: 0.8, rowGap: 16 }}
      className={type === QVScrollViewType.list ? styles.rows : styles.columns}
      needsLogin
      emptyText="还没有作品，先去拍一组吧~"
    />
  )
}

/**
 * A work without pictures gives an undefined address instead of an error, because each step of the
 * lookup is optional.
 */
const Row = ({ work }: { work: WorksItem }) => (
  <article className={styles.work}>
    <NetworkImageView address={work.imgs?.[0]?.img_url} width={108} height={81} />
    <div className={styles.words}>
      <Text size={15} color={colors.dark} weight="medium" lines={1}>
        {work.title}
      </Text>
      <Text size={12} lines={2}>
        {work.text}
      </Text>
      <Text size={11} color={colors.tertiary} className={styles.meta}>
        {`${work.liked_cnt} 人喜欢`}
      </Text>
    </div>
  </article>
)

/**
 * Gives the image no size of its own, unlike the other two items, and asks for a different image
 * type.
 */
const Cell = ({ work }: { work: WorksItem }) => (
  <figure className={styles.cell}>
    <div>
      <NetworkImageView address={work.imgs?.[0]?.img_url} imageType={QVImageType.nomal_512} borderRadius={10} />
    </div>
    <Text size={13} color={colors.dark} lines={1}>
      {work.title}
    </Text>
  </figure>
)

function Photo({ work }: { work: WorksItem }) {
  // Without a picture, or without its sizes, both sides count as 1. This avoids a division by
  // undefined below and results in a square.
  const { img_url, width = 1, height = 1 } = work.imgs?.[0] ?? {}
  // Scales the height to the fixed width of 104, so pictures keep their proportions and the cells
  // differ in height. A picture of 1200 by 1440 becomes 104 * 1440 / 1200 = 124.8 high.
  return (
    <figure className={styles.photo}>
      <NetworkImageView
        address={img_url}
        imageType={QVImageType.nomal}
        width={104}
        height={(104 * height) / width}
        borderRadius={5}
      />
      <Text size={11} lines={1}>
        {work.title}
      </Text>
    </figure>
  )
}

/**
 * Phase and extent are fixed by the caller, so a moment of the pull can be looked at without a
 * gesture.
 */
const pulled = (phase: RefreshPhase, extent: number) => (
  <div className={styles.pulled}>
    <RefreshHeaderView phase={phase} extent={extent} />
  </div>
)

/**
 * The keys serve both as the lookup for the item component and as the type of the layout prop, so
 * a new layout is added here first.
 */
const views = {
  [QVScrollViewType.list]: Row,
  [QVScrollViewType.grid]: Cell,
  [QVScrollViewType.waterfall]: Photo,
}

const nothing = () => {}

/**
 * A real page, a request that fails, or one that stays pending.
 */
type Page = ListPage<WorksItem> | 'failed' | 'never'

/** Gives these pages one after the other: states that the server would not produce on request. */
function answers(...pages: Page[]): PageSource<WorksItem> {
  // Takes no notice of the path, the page number or the parameters: the order of the calls alone
  // decides the answer.
  const next = async () => {
    // Each call removes a page from the list, which lives as long as the source. Once it is empty
    // the calls stay pending: answers('failed') fails the first time, and a second request keeps
    // loading.
    const page = pages.shift() ?? 'never'
    // Nothing ever calls the resolver, so this promise does not settle and the list remains in its
    // loading state.
    if (page === 'never') return new Promise<undefined>(() => {})
    // A failure is told to the bloc as undefined, not by throwing.
    return page === 'failed' ? undefined : page
  }
  return { fetchPage: next }
}

/** The first page comes from the server, the others fail. */
function brokenAfterFirst(): PageSource<WorksItem> {
  // Created once per source, so repeated requests for the first page go to the same api.
  const api = new DemoWorksApi()
  // Pages count from 1. Any other number gives undefined, the same sign of failure as in
  // answers().
  return { fetchPage: async (path, page, params) => (page === 1 ? api.fetchPage(path, page, params) : undefined) }
}

interface CircumstancesProps {
  guest?: boolean
  offline?: boolean
  children: ReactNode
}

/** Sets the login and the network for a scene. */
function Circumstances({ guest = false, offline = false, children }: CircumstancesProps) {
  // Set in the body of the render, because a parent renders before its children: the list already
  // finds the right user and network. Both values are written on every render, so a scene does not
  // inherit the guest or offline setting of the one before.
  AppGlobals.currentUser = guest ? undefined : UserProfile.fromJson({ username: photographer, nickname: '沈知夏' })
  ConnectivityMonitor.lastResult = offline ? 'none' : 'wifi'
  return children
}

/**
 * Without the third argument a scene is signed in and on wifi.
 */
const scene = (name: string, works: WorksProps, circumstances: Omit<CircumstancesProps, 'children'> = {}): Scene => ({
  name,
  view: (
    <Circumstances {...circumstances}>
      <Works {...works} />
    </Circumstances>
  ),
})

/**
 * The offline and guest scenes also get a source that fails, so they show no works even if the
 * list sends a request. The pull header has 'pulled' at three extents, 44, 72 and 98, and the
 * other two phases at 60.
 */
export const group: SceneGroup = {
  title: '列表',
  scenes: [
    scene('列表', { title: '我的作品' }),
    scene('两列', { title: '精修影集', type: QVScrollViewType.grid }),
    scene('瀑布流', { title: '作品墙', type: QVScrollViewType.waterfall }),
    scene('空列表', { title: '我的作品', username: beginner }),
    scene('加载中', { title: '我的作品', source: answers('never') }),
    scene('加载失败', { title: '我的作品', source: answers('failed') }),
    scene('下一页失败', { title: '我的作品', source: brokenAfterFirst() }),
    scene('没有网络', { title: '我的作品', source: answers('failed') }, { offline: true }),
    scene('未登录', { title: '我的作品', source: answers('failed') }, { guest: true }),
    {
      name: '列表末尾',
      height: 600,
      view: (
        <States
          of={{
            平时: <LoadMoreFooter status="idle" onTap={nothing} />,
            松手就加载: <LoadMoreFooter status="armed" onTap={nothing} />,
            加载中: <LoadMoreFooter status="loading" onTap={nothing} />,
            失败: <LoadMoreFooter status="failed" onTap={nothing} />,
            到底了: <LoadMoreFooter status="noMore" onTap={nothing} />,
          }}
        />
      ),
    },
    {
      name: '下拉',
      height: 690,
      view: (
        <States
          wide
          of={{
            拉动: pulled('pulled', 44),
            拉长: pulled('pulled', 72),
            到底: pulled('pulled', 98),
            刷新中: pulled('refreshing', 60),
            失败: pulled('failed', 60),
          }}
        />
      ),
    },
  ],
}
