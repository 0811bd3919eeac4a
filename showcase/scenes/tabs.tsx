/*
 * Shows the tab row alone, over a pager, and under a header that collapses. In each case one
 * controller from `useTabs` links the titles to the pages, so both must receive the same `tabs`.
 * `Works` fills the pages of both layouts, and its optional `scroller` decides whether a list gets
 * a scrolling element from outside.
 */
import { type ReactNode, type RefObject, useRef } from 'react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import type { WorksItem } from '@/models/entries/WorksItem'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { CollapsingTabs } from '@/ui/visual/CollapsingTabs'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import { DemoWorksApi } from '../DemoWorksApi'
import type { SceneGroup } from '../Scene'
import { States } from '../States'
import styles from './tabs.module.css'

function Works({ of, scroller }: { of: string; scroller?: RefObject<HTMLElement | null> }) {
  // Each `Works` asks for a bloc of its own, so the tabs don't share a list; `of` then tells the
  // page whose works to load.
  const bloc = useOwned(() => new PagedListBloc(new DemoWorksApi(), '/usr/works_show/', { idOf: (work) => work.id }))
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={of}
      scroller={scroller}
      buildItem={({ imgs, title }: WorksItem) => (
        <figure className={styles.work}>
          <NetworkImageView address={imgs?.[0]?.img_url} imageType={QVImageType.nomal} width={343} height={230} />
          <Text size={15} color={colors.dark} weight="medium" lines={1}>
            {title}
          </Text>
        </figure>
      )}
    />
  )
}

/**
 * The order pairs with the titles by position, so both tab layouts need exactly three titles. The
 * first tab of `Pages`, 推荐, loads `100000202`.
 */
const people = ['100000202', '100000203', '100000204']

function Pages() {
  const tabs = useTabs()
  return (
    <PageScaffold
      bar={
        <TitleBar
          title={
            <RoundUnderlineTabIndicator tabs={tabs} titles={['推荐', '关注', '周边']} className={styles.titleTabs} />
          }
        />
      }
    >
      <TabPager tabs={tabs}>
        {people.map((person) => (
          <Works key={person} of={person} />
        ))}
      </TabPager>
    </PageScaffold>
  )
}

function Profile() {
  const tabs = useTabs()
  // Created here because the collapsing frame and all three lists need the same element. In
  // `Pages` the lists get no scroller.
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <CollapsingTabs
      tabs={tabs}
      scroller={scroller}
      header={
        <header className={styles.profile}>
          <NetworkImageView address="files/seed/face-202.jpg" imageType={QVImageType.head_circle_200} width={84} />
          <Text size={20} color={colors.dark} weight="bold">
            沈知夏
          </Text>
          <Text size={13}>安静是一种表情。</Text>
        </header>
      }
      row={<RoundUnderlineTabIndicator tabs={tabs} titles={['作品', '故事', '喜欢']} className={styles.profileTabs} />}
    >
      {people.map((person) => (
        <Works key={person} of={person} scroller={scroller} />
      ))}
    </CollapsingTabs>
  )
}

interface RowProps {
  titles: ReactNode[]
  start?: number
  scrolls?: boolean
  underTitle?: boolean
  inset?: number
}

/**
 * `start` is taken out because it belongs to `useTabs`, not to the indicator; the remaining props
 * pass straight through. As a component, each `Row` calls the hook for itself and has its own
 * selected tab.
 */
const Row = ({ start, ...props }: RowProps) => (
  <RoundUnderlineTabIndicator tabs={useTabs(start)} className={styles.tabs} {...props} />
)

/**
 * Nine titles, too many to share a narrow width, hence `scrolls`. The scene with `start={7}`
 * begins near the end; index 7 of this array is 待评价.
 */
const statuses = ['全部', '待付款', '待确认', '待拍摄', '拍摄中', '待选片', '待精修', '待评价', '已完成']

export const group: SceneGroup = {
  title: '标签页',
  scenes: [
    {
      name: 'RoundUnderlineTabIndicator',
      height: 420,
      view: (
        <States
          wide
          of={{
            平分宽度: <Row titles={['推荐', '关注', '周边']} />,
            标题宽: <Row titles={['每日人气', '新人周榜']} underTitle inset={0} />,
            可滚动: <Row titles={statuses} scrolls />,
            滚动到选中: <Row titles={statuses} scrolls start={7} />,
          }}
        />
      ),
    },
    { name: 'TabPager', view: <Pages /> },
    { name: 'CollapsingTabs', view: <Profile /> },
  ],
}
