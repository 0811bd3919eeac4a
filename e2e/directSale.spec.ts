/*
 * Follows a direct sale from the approval of the photographer to the payout of the money. The
 * staff, the seller and the customer each have their own page, and the link passes from the seller
 * to the customer through the simulated WeChat page. Steps that other tests cover are taken
 * directly on the server: copying the series, moving the order on and binding the account for the
 * payout. The order's total is the thread: it must appear as the balance, be withdrawn whole and
 * end up in the paid withdrawal.
 */
import { hurry } from '../server/orders/orderClock.ts'
import { moveOrder } from '../server/orders/orderMoves.ts'
import {
  bookLastDay,
  expect,
  fillIn,
  goToCashier,
  isOpen,
  logIn,
  openStaffTools,
  sendLogin,
  tap,
  test,
  topPage,
} from './journey.ts'

/**
 * The username of the account that logs in with 12000000308. The tables are searched by this one.
 */
const photographer = '100000308'

test('the staff approve a photographer, who sells by a direct link and gets the whole price', async ({
  page,
  server,
  browser,
}) => {
  const { accounts, entries, orders, withdrawals } = server.store.tables
  const staff = await openStaffTools(browser)
  await tap(staff, '摄影师审核')
  await topPage(staff).getByRole('button', { name: '宋晚晴' }).click()
  await tap(staff, '通过')
  await expect(topPage(staff).getByText('没有要审核的摄影师了')).toBeVisible()
  await tap(staff, '返回')
  expect(accounts.get(photographer)?.isPhotographer).toBe(true)

  // Copy a series: its form is tested elsewhere (series.spec.ts).
  const model = entries.get('s1007')
  // Besides the missing entry this excludes the other kinds, so that the compiler knows the form
  // of a series.
  if (model?.kind !== 'series') throw new Error('The model series is gone')
  const form = { ...model.form, title: '苏州河边的下午' }
  // The fields after the spread replace those of the model. The new id keeps the model itself from
  // being overwritten.
  entries.put({ ...model, form, id: server.ids.next('s'), author: photographer, publishedAt: server.clock.now() })

  const seller = await browser.newPage()
  await seller.goto('/')
  await logIn(seller, '12000000308')
  await seller.getByRole('navigation').getByRole('button', { name: '我的' }).click()
  await seller.getByRole('tab', { name: '预约' }).click()
  await tap(seller, '免佣直销')
  await seller.getByRole('button', { name: '微信好友' }).click()
  await seller.getByRole('button', { name: '图文链接' }).click()
  await seller.getByRole('button', { name: '发送', exact: true }).click()

  // The message may arrive a moment later, so each try loads the page again and waits one second
  // for the link.
  await expect(async () => {
    await page.goto('/outside/wechat/')
    await page.getByRole('link', { name: '苏州河边的下午' }).click({ timeout: 1000 })
  }).toPass()
  await page.getByRole('link', { name: '打开 Quovix 查看' }).click()
  await sendLogin(page, '12000000306')
  await bookLastDay(page)
  const cashier = await goToCashier(page)
  await cashier.getByRole('button', { name: '确认付款' }).click()
  await isOpen(page, '/paymentSuccess')
  // The seller is new, so the first order is the one just booked.
  const [order] = server.relations.ordersAsPhotographer(photographer)
  if (!order) throw new Error('Nothing was booked')
  expect(order).toMatchObject({ customer: '100000306', activity: '2' })

  // The delivery of photos is tested elsewhere, too (fulfilment.spec.ts).
  if (order.status === '3') moveOrder(server, order.id, '5', 'photographer')
  // Read the order again: the one held here may date from before the move above.
  await hurry(server, orders.get(order.id) ?? order)
  // The order has to pass '12' before the customer can complete it with '13'. The balance is
  // checked after that.
  moveOrder(server, order.id, '12', 'photographer', { isDeliveredElsewhere: true })
  moveOrder(server, order.id, '13', 'customer')
  // The total is in hundredths: 12345 becomes '123.45', as the page shows it and the form takes
  // it.
  const price = (order.total / 100).toFixed(2)
  server.withdrawals.bind({ username: photographer, purse: 'balance', account: '2088100000308' })

  await tap(seller, '系统设置')
  await tap(seller, '我的账户')
  await expect(topPage(seller).getByText(price)).toBeVisible()
  await tap(seller, '提现')
  await tap(seller, '支付宝提现')
  await fillIn(seller, { 请输入提现金额: price })
  await tap(seller, '申请提现')
  const question = seller.getByRole('dialog', { name: '输入验证码' })
  // The countdown for sending again shows that a code was requested. Type it only then.
  await expect(question.getByText('后重发')).toBeVisible()
  await question.getByRole('textbox').fill('123456')
  await question.getByRole('button', { name: '确认' }).click()
  // The whole balance was withdrawn, so nothing is left.
  await expect(topPage(seller).getByText('0.00')).toBeVisible()

  await tap(staff, '提现审批')
  await topPage(staff).getByRole('button', { name: '宋晚' }).click()
  await tap(staff, '同意')
  await expect(staff.getByRole('alert')).toHaveText('已同意提现申请')
  // The amount equals the order's total, so nothing was held back on the way.
  expect(withdrawals.all().find(({ username }) => username === photographer)).toMatchObject({
    amount: order.total,
    state: 'paid',
  })
})
