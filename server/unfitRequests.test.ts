import { expect, it } from 'vitest'
import { Answer } from '../src/agreed/answers.ts'
import { isLonger } from '../src/agreed/characters.ts'
import { type Reply, startTestServer } from './testing.ts'

const staff = '100000120'
const photographer = '100000201'
const noText = { toString: 1 }

it('refuses parameters that are missing or unreadable, and changes nothing', async () => {
  const { server, signIn } = await startTestServer()
  const { accounts, withdrawals, entries } = server.store.tables
  const [series] = server.relations.entriesOf(photographer).filter(({ kind }) => kind === 'series')
  const spu_id = series?.id
  const form = { spu_id, title: '西湖', category: '1001', packages: [{ basic_price: '9', shoot_hour: '2' }] }
  const before = () => JSON.stringify([accounts.all(), withdrawals.all(), entries.all()])

  const cases: [who: string, method: 'POST' | 'PUT' | 'DELETE', path: string, body: object][] = [
    // A missing parameter must not grant money or rights.
    [staff, 'POST', '/usr/official_allow_bill/', { camerist_id: '100000206' }],
    [staff, 'POST', '/main/add_official_staff/', { username: '100000306' }],
    [staff, 'DELETE', '/works/violation_delete/', { vio_type: '__proto__' }],
    [staff, 'DELETE', '/works/violation_delete/', { vio_type: 'constructor' }],
    [photographer, 'PUT', '/works/up_series/', { ...form, packages: [{ basic_price: '9', shoot_day: '99999' }] }],
    [photographer, 'PUT', '/works/up_series/', { ...form, packages: [noText], workdays: [noText] }],
  ]
  for (const [who, method, path, body] of cases) {
    const visitor = await signIn(who)
    const state = before()
    expect([path, body, (await visitor.send(method, path, body)).ret]).toEqual([path, body, Answer.unfit])
    expect(before()).toBe(state)
  }
})

it('answers requests that send other values than texts', async () => {
  const { visitor } = await startTestServer()
  const odd = { sign: 5, out_trade_no: noText, order_string: [1], auth_info: noText, scene: noText, image: noText }
  for (const path of ['/pay/notify/', '/outside/alipay/pay/', '/outside/alipay/authorize/', '/outside/wechat/share/']) {
    const headers = { 'content-type': 'application/json' }
    const { status } = await visitor.fetch(path, { method: 'POST', headers, body: JSON.stringify(odd) })
    expect([path, status]).toEqual([path, 200])
  }
  await visitor.login(photographer)
  for (const type of ['multipart/form-data', 'multipart/form-data; boundary=b']) {
    const sent = { method: 'POST', headers: { 'content-type': type }, body: '--b\r\nhalf a form' }
    const reply = await visitor.fetch('/usr/up_photo/', sent)
    expect([reply.status, await reply.json()]).toEqual([200, { ret: Answer.unfit, errmsg: '表单无法读取' }])
  }
})

it('shows pictures from its own address alone, on all pages', async () => {
  const { visitor, address } = await startTestServer()
  const share = (image_url: string) =>
    visitor.post('/outside/wechat/share/', { scene: 'session', title: '西湖', web_url: address, image_url })
  for (const host of [address, 'http://192.0.2.1']) await share(`${host}/files/seed/photo-001.jpg_400x400`)
  await share(`${address}/usr/pickup_sms/`)
  const page = await visitor.fetch('/outside/wechat/')
  expect((await page.text()).match(/src="[^"]*/g)).toEqual(['src="/files/seed/photo-001.jpg_400x400'])
  for (const path of ['/outside/wechat/', '/web/share/', '/usr/center/', '/files/seed/face-201.jpg']) {
    const policy = (await visitor.fetch(path)).headers.get('content-security-policy')
    expect([path, policy]).toEqual([path, expect.stringContaining("default-src 'self'")])
  }
})

it('reads no body that is larger or nested deeper than those of the app', async () => {
  const { visitor } = await startTestServer()
  const send = async (path: string, body: string | FormData) => {
    const headers = typeof body === 'string' ? { 'content-type': 'application/json' } : undefined
    return (await visitor.fetch(path, { method: 'POST', headers, body })).json()
  }
  const nested = `${'['.repeat(1e6)}${']'.repeat(1e6)}`
  expect(await send('/usr/send_sms/', nested)).toMatchObject({ ret: Answer.unfit })
  const start = performance.now()
  expect(await send('/outside/wechat/share/', nested.slice(5e5, -5e5))).toEqual({ errCode: -1 })
  expect(performance.now() - start).toBeLessThan(1000)
  // The same for a URL-encoded form.
  const formOf = async (rest: string) => {
    const headers = { 'content-type': 'application/x-www-form-urlencoded' }
    const body = `mobile=13900000002${rest}`
    return ((await (await visitor.fetch('/usr/send_sms/', { method: 'POST', headers, body })).json()) as Reply).ret
  }
  expect([await formOf(''), await formOf('&a'.repeat(20_000))]).toEqual([Answer.done, Answer.unfit])

  await visitor.login(photographer)
  const content = '西湖'.repeat(50_000)
  const article = { title: '西湖', body: JSON.stringify([{ content }]) }
  expect(await send('/works/up_article/', JSON.stringify(article))).toMatchObject({ ret: Answer.done })
  const form = new FormData()
  for (let index = 0; index < 100; index++) form.append(`field${index}`, 'x')
  expect(await send('/usr/up_photo/', form)).toMatchObject({ ret: Answer.unfit })
})

it('opens no account for a request that it refuses', async () => {
  const { server, visitor } = await startTestServer()
  const mobile = '13900000001'
  await visitor.post('/usr/send_sms/', { mobile })
  const login = { username: mobile, status: '1', check_code: '123456' }
  expect((await visitor.post('/usr/login/', { ...login, invite_code: 'A'.repeat(101) })).ret).toBe(Answer.unfit)
  expect(server.accounts.ofMobile(mobile)).toBeUndefined()
  expect((await visitor.post('/usr/login/', login)).ret).toBe('90')
})

it('takes one of two passwords that are set at the same time', async () => {
  const { signIn } = await startTestServer()
  const phones = [await signIn('100000301'), await signIn('100000301')]
  const passwords = ['Quovix2027', 'Quovix2028']
  const replies = await Promise.all(
    phones.map((phone, place) => {
      const chosen = passwords[place]
      return phone.post('/usr/change_password/', {
        old_password: 'Quovix2026',
        new_password1: chosen,
        new_password2: chosen,
      })
    }),
  )
  // The old password of the second request was wrong by then, or changed while it was checked.
  expect(replies.map(({ ret }) => ret).sort()).toEqual([expect.stringMatching(/^(4006|5006)$/), '90'])
})

it('counts the characters of a long text in pieces, and cuts none of them', () => {
  const families = '👨‍👩‍👧‍👦'.repeat(500)
  expect([isLonger(families, 500), isLonger(families, 499)]).toEqual([false, true])
})
