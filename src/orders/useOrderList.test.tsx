/*
 * Renders an order list in a browser and fires step events at it while its reloads never finish.
 * What is on screen after the events therefore comes from the events alone.
 */
import { useEffect } from 'react'
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { OrderStatus } from '@/agreed/OrderStatus'
import { useBlocState } from '@/core/bloc/useBloc'
import { eventBus, OrderChangedEvent } from '@/core/eventBus'
import { OrderDetail } from '@/models/OrderDetail'
import { useOrderList } from './useOrderList'

const { toConfirm, toShoot, refundAsked } = OrderStatus

function Statuses({ fetch }: { fetch: () => Promise<OrderDetail[]> }) {
  const bloc = useOrderList(fetch)
  useBlocState(bloc)
  useEffect(() => void bloc.load(), [bloc])
  return <p>{bloc.loaded.map(({ status }) => status).join(' ')}</p>
}

it('shows steps before it has loaded again, but no status that is older than what it has', async () => {
  const orders = [
    { order_id: '1', status: refundAsked },
    { order_id: '2', status: toConfirm },
  ]
  const answers = [Promise.resolve(orders.map((order) => OrderDetail.of(order)))]
  // Only the first load gets an answer. Later ones wait forever, so no reload can hide what the
  // events did.
  await render(<Statuses fetch={() => answers.pop() ?? new Promise(() => {})} />)
  await expect.element(page.getByText(`${refundAsked} ${toConfirm}`)).toBeVisible()
  // Both events tell of a step from `toConfirm` to `toShoot`. Order 2 is at `toConfirm` and
  // changes; order 1 is already at `refundAsked` and must keep it.
  for (const { order_id } of orders) eventBus.fire(new OrderChangedEvent(order_id, toShoot, toConfirm))
  await expect.element(page.getByText(`${refundAsked} ${toShoot}`)).toBeVisible()
})
