/*
 * Checks the orders and the money on a started test server: the steps present, the photographer's
 * calendar, the ledger, and the bills as a signed-in photographer gets them. The ledger is tested
 * from inside first, then compared with what the web answers add up to.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'

it('plants an order at each step, shoots that never overlap, and a ledger that adds up', async () => {
  const { server, visitor } = await startTestServer()
  const { relations, ledger, store, clock } = server
  const own = relations.ordersAsCustomer(fish).map(({ status }) => status)
  const steps = ['1', '3', '5', '6', '8', '10', '11', '12', '13', '14', '15', '16', '20', '31', '32', '33', '34']
  expect([...new Set(own)].sort()).toEqual(steps.sort())

  const shoots = relations.ordersAsPhotographer(deer).filter(({ status }) => !['20', '32'].includes(status))
  shoots.sort((one, other) => one.beginsAt - other.beginsAt)
  // After sorting by start, comparing neighbours is enough to find an overlap. Infinity lets the
  // last shoot pass, and a shoot may begin exactly when the one before ends.
  expect(
    shoots.filter((shoot, index) => (shoots[index + 1]?.beginsAt ?? Number.POSITIVE_INFINITY) < shoot.endsAt),
  ).toEqual([])
  expect(shoots.filter(({ beginsAt }) => beginsAt > clock.now()).length).toBeGreaterThan(25)

  const purses = new Set(store.tables.transfers.all().flatMap(({ from, to }) => [from, to]))
  // A transfer takes from one purse what it gives to another, so all purses together must hold
  // nothing.
  expect([...purses].reduce((sum, purse) => sum + ledger.holds(purse), 0)).toBe(0)
  for (const { id, status, paidAt, total } of store.tables.orders.all()) {
    const isHeld = paidAt !== undefined && !['13', '14', '15', '16', '20', '32'].includes(status)
    expect(ledger.holds(`order ${id}`)).toBe(isHeld ? total : 0)
  }

  for (const username of [deer, '100000206']) {
    await visitor.login(username)
    const { data: bills } = await visitor.get('/usr/bill_detail/')
    // Counts in hundredths to avoid rounding drift: a pickup_money of 30.00 becomes -3000. A
    // failed withdrawal counts as 0.
    const worth = ({ bill_title, cash_in_money, pickup_money }: Record<string, string>) =>
      bill_title === '提现失败' ? 0 : Math.round(Number(cash_in_money ?? -Number(pickup_money)) * 100)
    const sum = bills.reduce((total: number, bill: Record<string, string>) => total + worth(bill), 0)
    expect(Number((await visitor.get('/usr/camerist_bill/')).data.money_cnt)).toBe(sum / 100)
  }
})
