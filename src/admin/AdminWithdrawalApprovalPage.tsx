/*
 * Lists the pending withdrawals and opens each on a page where staff agree or refuse. The detail
 * page works on the record that the list has loaded, so it makes no request before the decision. A
 * decision goes through `runStaffAction` with `CashRequestReviewedEvent`, the same event class
 * that the list is given, and then closes the detail page.
 */
import { CashRequestReviewedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { ApiClient } from '@/net/ApiClient'
import type { CashPickupRecord } from '@/pay/AccountBalanceInfo'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { AdminDecisionBar } from './AdminDecisionBar'
import { type AdminPageProps, AdminReviewList } from './AdminReviewList'
import { FactRows } from './FactRows'
import { runStaffAction } from './runStaffAction'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/adminAllowBill': AdminPageProps
  }
}

/**
 * Shared by the list and the decision: the list is given this path, and `decide` posts to it.
 */
const path = '/usr/official_allow_bill/'

/** Pending withdrawals: users who want their money paid out. */
export const AdminWithdrawalApprovalPage = ({ title }: AdminPageProps) => (
  <AdminReviewList<CashPickupRecord>
    title={title}
    path={path}
    idOf={({ pickup_num }) => pickup_num}
    event={CashRequestReviewedEvent}
    emptyText="没有要审批的提现了~~"
    rowOf={(request) => ({
      title: request.nickname,
      subtitle: [request.pickup_tm, request.pickupTypeName].filter(Boolean).join('    '),
      value: request.pickup_money,
      // The whole record is handed over, since the detail page needs fields that the row does not
      // show, such as `card_no` and `money_cnt`.
      onTap: () => navigator.pushPage(<AdminWithdrawalDetailPage request={request} />),
    })}
  />
)

function AdminWithdrawalDetailPage({ request }: { request: CashPickupRecord }) {
  const { nickname = '', username, pickup_num, pickup_tm, card_no, pickup_money, money_cnt } = request
  // No `question` is passed, so `runStaffAction` sends at once and shows no dialog of its own. An
  // outdated answer counts as over as well, as when a colleague has already decided the request.
  const decide = (agree: '1' | '0', done: string) =>
    runStaffAction({
      // The number identifies the request that was reviewed: the user may have sent a new one since.
      send: () => ApiClient.post(path, { agree, camerist_id: username, pickup_num }),
      done,
      event: new CashRequestReviewedEvent(),
      closesPage: true,
    })
  // The two buttons differ only in the code and the text: '1' agrees, '0' refuses.
  return (
    <PageScaffold
      bar={<CommonAppBar title={`${nickname}的提现申请`} />}
      bottom={
        <AdminDecisionBar
          agreeText="同意"
          onAgree={() => decide('1', '已同意提现申请')}
          onRefuse={() => decide('0', '已拒绝提现申请')}
        />
      }
      scrolls
    >
      <FactRows
        facts={{
          流水号: pickup_num,
          提现时间: pickup_tm,
          申请人ID: username,
          提现方式: request.pickupTypeName,
          提现账号: card_no,
          提现金额: pickup_money,
          账户余额: money_cnt,
        }}
      />
    </PageScaffold>
  )
}
