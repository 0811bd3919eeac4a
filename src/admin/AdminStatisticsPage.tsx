import { useState } from 'react'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import type { DataState } from '@/core/bloc/states'
import { useOwned } from '@/core/bloc/useBloc'
import { DateUtil } from '@/core/DateUtil'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { BlocPage } from '@/ui/visual/BlocPage'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { AdminApi, type AdminDailyStats } from './AdminApi'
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
  const [day, setDay] = useState(DateUtil.today)
  const bloc = useOwned(() => new RecordBloc((wanted: string) => new AdminApi().fetchServerCount(wanted)))
  return (
    <PageScaffold bar={<CommonAppBar title={title} />}>
      <div className={styles.page}>
        <AdminDayLine day={day} onChange={setDay} />
        <BlocPage
          bloc={bloc}
          loadKey={day}
          buildContent={(state) => <Figures stats={(state as DataState).data as AdminDailyStats} />}
        />
      </div>
    </PageScaffold>
  )
}

const Figures = ({ stats }: { stats: AdminDailyStats }) => (
  <div className={styles.figures}>
    <Rows
      rows={{
        日启动次数: stats.openCnt,
        新加入用户: stats.newJoinCnt,
        新认证摄影师: stats.newRegisterCnt,
        新发布摄影服务: stats.newSeriesCnt,
        当日成交订单: stats.newOrderCnt,
        当日成交额: stats.orderTotalMoney,
        PV: stats.pv,
        DAU: stats.dau,
        MAU: stats.mau,
      }}
    />
    <h2>服务器当前用户统计</h2>
    <Rows rows={{ 注册总人数: stats.allUserCnt, 摄影师总人数: stats.allCameristCnt }} />
  </div>
)

const Rows = ({ rows }: { rows: Record<string, string | undefined> }) => (
  <dl className={styles.rows}>
    {Object.entries(rows).map(([label, value]) => (
      <div key={label}>
        <dt>{label}</dt>
        <dd>{value}</dd>
      </div>
    ))}
  </dl>
)
