import { booked, OrderStatus } from '@/agreed/OrderStatus'
import { OrderCardEvent } from '@/core/eventBus'
import { moneyText } from '@/core/moneyText'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { useEvent } from '@/core/useEvent'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { useIgnoredBack } from '@/ui/visual/useIgnoredBack'
import styles from './PaymentSuccessPage.module.css'
import { useRepeatedly } from './usePendingPayment'

interface ResultPageProps {
  order: OrderDetail
  /** The page on which the order was made: both pages lead back there. */
  home: RouteName
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/paymentSuccess': ResultPageProps
    '/paymentFailure': ResultPageProps
  }
}

/** Closes the pages of the booking, too. */
const leaveTo = (home: RouteName) => () => navigator.popUntil(({ name }) => name === home)

export function PaymentSuccessPage({ order, home }: ResultPageProps) {
  useIgnoredBack()
  const share = () => navigator.push(RouteTable.homeInvitationActivityPage)
  return (
    <PageScaffold
      className={styles.success}
      bar={<CommonAppBar title="支付成功" light flat backgroundColor="transparent" onBack={leaveTo(home)} />}
      scrolls
    >
      <section className={styles.card}>
        <img src={AppImages.paymentSuccessImage} alt="" width={132} height={100} />
        <h2>支付成功</h2>
        <p className={styles.amount}>¥{moneyText(order.total_price)}</p>
      </section>
      <p className={styles.invitation}>{'分享摄影师给好友预约\n双方各得3%返现'}</p>
      <StyledButton className={styles.share} width={240} height={48} size={17} onTap={share}>
        立刻分享
      </StyledButton>
    </PageScaffold>
  )
}

/** How long an unpaid order is kept: 24 hours, or until the shoot begins. */
const dayLong = '该订单会为您保留24小时（从下单即日算起），24小时后未支付，系统将自动取消该订单。如需帮助，请联系客服。'
const untilShoot = '该订单会为您保留至拍摄开始，届时未支付，系统将自动取消该订单。如需帮助，请联系客服。'

/**
 * Closes with "payAgain" if the user wants to try again, with "paid" if the payment has arrived after all, and without a result if the
 * order has expired.
 */
export function PaymentFailedPage({ home, order }: ResultPageProps) {
  const { order_id = '' } = order
  const isHere = rememberPlace(usePageKey())
  useIgnoredBack()
  const follow = async (told?: string) => {
    const status = told || (await OrderApi.fetchOrderToPay(order_id))?.status
    if (!status || status === OrderStatus.toPay || !isHere()) return
    navigator.pop(booked.includes(status) ? 'paid' : undefined)
  }
  useEvent(OrderCardEvent, ({ orderId = order_id, status }) => {
    if (orderId === order_id) follow(status)
  })
  // The event may get lost, or come while another page lies above.
  useRepeatedly(true, follow, 0)
  return (
    <PageScaffold bar={<CommonAppBar title="支付失败" onBack={leaveTo(home)} />} scrolls>
      <section className={styles.failure}>
        <img src={AppImages.paymentFailureImage} alt="" width={84} height={84} />
        <h2>支付失败</h2>
        <p>（支付遇到问题，请重新支付）</p>
        <p className={styles.hint}>{Number(order.order_expires_time) < 86_400 ? untilShoot : dayLong}</p>
        <StyledButton width={160} height={44} size={16} onTap={() => navigator.pop('payAgain')}>
          重新支付
        </StyledButton>
      </section>
    </PageScaffold>
  )
}
