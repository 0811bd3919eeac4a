/*
 * Draws the staff's menu from one table: each entry becomes a row, and a tap pushes the entry's
 * route.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { SettingRow } from '@/user/settings/SettingRow'

/**
 * The key serves as row label, React key and title of the opened page, so renaming one changes all
 * three.
 */
const tools = {
  摄影师审核: RouteTable.adminAuthPage,
  提现审批: RouteTable.adminAllowBill,
  优秀作品推送: RouteTable.adminJpushWorks,
  用户管理: RouteTable.adminManagerPage,
  用户反馈: RouteTable.adminFeedBackPage,
  App数据统计: RouteTable.serverCountPage,
}

/** The menu of the staff's tools. */
export const AdminToolsPage = () => (
  <PageScaffold bar={<CommonAppBar title="管理员工具" />} scrolls>
    {Object.entries(tools).map(([title, route]) => (
      <SettingRow key={title} title={title} onTap={() => navigator.push(route, { title })} />
    ))}
  </PageScaffold>
)
