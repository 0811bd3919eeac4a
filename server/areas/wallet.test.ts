import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { startTestServer } from '../testing.ts'

const wolf = '100000210'

it('pays out to a bound account, one withdrawal at a time, and every bill agrees with the balance', async () => {
  const { server, visitor } = await startTestServer()
  const { ledger, clock, withdrawals } = server
  await visitor.login(wolf)
  const start = ledger.holds(`balance ${wolf}`)
  expect(new Set(Array.from({ length: 150 }, () => ledger.nextNumber())).size).toBe(150)
  ledger.move('income test', 'outside', `balance ${wolf}`, 10_050)
  const take = (ori_pickup_money: string, sms_code = '123456') =>
    visitor.post('/usr/camerist_bill/', { ori_pickup_money, pickup_type: 'p001', sms_code })
  const retOf = async (...wish: Parameters<typeof take>) => (await take(...wish)).ret

  await visitor.get('/usr/pickup_sms/')
  expect(await retOf('10')).toBe(Answer.notAllowed)
  const { data: auth_info } = await visitor.get('/pay/alipay/bind_id/')
  const authorize = () => visitor.post('/outside/alipay/authorize/', { auth_info })
  const { user_id } = await authorize()
  expect(user_id).toBe(`2088${wolf}`)
  expect((await authorize()).resultStatus).toBe('4000')
  await visitor.post('/pay/alipay/bind_id/', { user_id })

  const wrong = ['0.05', '-5', '1e1', '0x10', '10.005', '99999999']
  expect(await Promise.all(wrong.map((amount) => retOf(amount)))).toEqual([
    ...Array(5).fill(Answer.unfit),
    Answer.notAllowed,
  ])
  expect(await retOf('10', '111111')).toBe(Answer.wrongCode)
  const both = await Promise.all([retOf('60.5'), retOf('60.5')])
  expect(both.sort()).toEqual([Answer.notAllowed, Answer.done])
  expect((await visitor.get('/usr/pickup_sms/')).errmsg).toBe('您的上一笔提现正在审核')
  expect((await visitor.fetch('/pay/alipay/bind_id/', { method: 'DELETE' }).then((reply) => reply.json())).ret).toBe(
    Answer.notAllowed,
  )
  const balance = async () => Number((await visitor.get('/usr/camerist_bill/')).data.money_cnt) * 100
  expect(await balance()).toBe(start + 4000)
  const newest = async () => (await visitor.get('/usr/bill_detail/')).data[0]
  expect(await newest()).toMatchObject({ cash_type: '2', bill_title: '提现申请中', pickup_money: '60.50' })

  const [waiting] = withdrawals.of(wolf, 'balance')
  if (!waiting) throw new Error('Nothing waits')
  withdrawals.decide(waiting, false)
  expect(() => withdrawals.decide(waiting, true)).toThrow()
  expect(await balance()).toBe(start + 10_050)
  expect(await newest()).toMatchObject({ bill_title: '提现失败' })
  clock.advance(61_000)
  await visitor.get('/usr/pickup_sms/')
  expect(await retOf('100')).toBe('90')
})
