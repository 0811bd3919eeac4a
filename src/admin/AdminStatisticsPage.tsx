/*
 * Shows the figures of a chosen day, followed by the current totals. The day is the load key, so a
 * new choice fetches its figures, while the line with the day stays outside the part that loads.
 * Two tables map the labels to the server's keys and fix the order of the rows.
 */
import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { DateUtil } from '@/core/DateUtil'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RecordPage } from '@/ui/visual/RecordPage'
import { AdminApi, type DailyFigures } from './AdminApi'
import { AdminDayLine } from './AdminDayLine'
import type { AdminPageProps } from './AdminReviewList'
import styles from './AdminStatisticsPage.module.css'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/serverCountPage': AdminPageProps
  }
}

/** How the app is used: the figures of one day. */
export function AdminStatisticsPage({ title }: AdminPageProps) {
  // Starts with the day on which the page is opened and doesn't move on by itself at midnight.
  const [day, setDay] = useState(DateUtil.today)
  const bloc = useOwned(() => AdminApi.record((api, wanted: string) => api.fetchServerCount(wanted)))
  return (
    <PageScaffold bar={<CommonAppBar title={title} />}>
      <div className={styles.page}>
        <AdminDayLine day={day} onChange={setDay} />
        <RecordPage bloc={bloc} loadKey={day} buildContent={(figures) => <Figures figures={figures} />} />
      </div>
    </PageScaffold>
  )
}

/**
 * To add a figure, add its label and key here; the rows are made from the entries.
 */
const ofDay = {
  日启动次数: 'open_cnt',
  新加入用户: 'new_join_cnt',
  新认证摄影师: 'new_register_cnt',
  新发布摄影服务: 'new_series_cnt',
  当日成交订单: 'new_order_cnt',
  当日成交额: 'order_total_money',
  PV: 'pv',
  DAU: 'DAU',
  MAU: 'MAU',
}
const ofNow = { 注册总人数: 'all_user_cnt', 摄影师总人数: 'all_camerist_cnt' }

/**
 * The zero stands before the spread, so a count from the server replaces it. If the server leaves
 * the key out, the row shows 0.
 */
const Figures = ({ figures }: { figures: DailyFigures }) => (
  <div className={styles.figures}>
    <Rows keys={ofDay} figures={{ open_cnt: 0, ...figures }} />
    <h2>服务器当前用户统计</h2>
    <Rows keys={ofNow} figures={figures} />
  </div>
)

/**
 * A missing or null figure leaves its row blank, while a real 0 is printed as "0".
 */
const Rows = ({ keys, figures }: { keys: Record<string, string>; figures: DailyFigures }) => (
  <dl className={styles.rows}>
    {Object.entries(keys).map(([label, key]) => (
      <div key={label}>
        <dt>{label}</dt>
        <dd>{String(figures[key] ?? '')}</dd>
      </div>
    ))}
  </dl>
)
