/*
 * Shows how far the refund of one order has come. Two sources feed the page: a RecordBloc fetches
 * the refund by the order's id, and useOrder supplies the order itself and whether the user is its
 * customer. RefundProgress draws from the refund alone, and learns only through onAppeal whether
 * an appeal may be offered.
 */
import { OrderStatus } from '@/agreed/OrderStatus'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import { deadlineText } from '@/orders/deadlineText'
import { OrderApi } from '@/orders/OrderApi'
import type { RefundInfo } from '@/orders/orderReplies'
import { useOrder } from '@/orders/useOrder'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { RecordPage } from '@/ui/visual/RecordPage'
import { RefundProgressStepRow } from './RefundProgressStepRow'
import styles from './RefundSchedulePage.module.css'
import { refundSteps } from './refundSteps'

interface RefundSchedulePageProps {
  order: OrderDetail
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/refundSchedulePage': RefundSchedulePageProps
  }
}

const { refundAsked, paidBack, refundRefused, appealed } = OrderStatus
const statuses = [refundAsked, paidBack, refundRefused, appealed]

/** The progress of a refund. */
export function RefundSchedulePage({ order: given }: RefundSchedulePageProps) {
  const { order_id = '' } = given
  const bloc = useOwned(() => new RecordBloc(() => OrderApi.fetchRefundInfo(order_id)))
  // The bloc must exist before this call, because loadBesides loads the refund through it. The
  // order returned here, not the one given to the page, goes on to the appeal page.
  const { order, isCustomer } = useOrder(given, { statuses, loadBesides: () => bloc.load() })
  return (
    <RecordPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="退款进度" />}
      isPullable
      buildContent={(refund) => (
        <RefundProgress
          refund={refund}
          onAppeal={isCustomer ? () => navigator.push(RouteTable.orderAppealPage, { order }) : undefined}
        />
      )}
    />
  )
}

interface RefundProgressProps {
  refund: RefundInfo
  /**
   * Left out for anyone but the customer, who then sees no button even on a refused refund.
   */
  onAppeal?: () => void
}

/** The steps so far, and what comes next. */
function RefundProgress({ refund, onAppeal }: RefundProgressProps) {
  const { status, refund_policy } = refund
  const next = deadlineText(refund)
  // Step titles serve as React keys, so the steps of one refund need different titles. The policy
  // stands inside the paragraph of the deadline: without a deadline text it is not shown here.
  return (
    <div className={styles.progress}>
      {refundSteps(refund).map((step) => (
        <RefundProgressStepRow key={step.title} {...step} />
      ))}
      {next && (
        <p className={styles.next}>
          {next}
          {refund_policy && <small>退款金额依据：{refund_policy}</small>}
        </p>
      )}
      {status === refundRefused && onAppeal && (
        <StyledButton className={styles.appeal} width={140} height={40} size={15} onTap={onAppeal}>
          发起申诉
        </StyledButton>
      )}
    </div>
  )
}
