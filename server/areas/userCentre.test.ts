import sharp from 'sharp'
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { startTestServer } from '../testing.ts'

const fish = '100000301'
const deer = '100000201'

async function start() {
  const { server, signIn } = await startTestServer()
  return { server, signIn, account: (username: string) => server.store.tables.accounts.get(username) }
}

it('changes only what a profile form tells, and takes a photographer’s data from photographers alone', async () => {
  const { signIn, account } = await start()
  const customer = await signIn(fish)
  const before = account(fish)
  const change = async (body: object) => (await customer.post('/usr/identify/', body)).ret
  expect(await change({ status: '0', nickname: '大鱼', birth: '', gender: '1', wechat: '' })).toBe('90')
  expect(account(fish)).toEqual({ ...before, nickname: '大鱼', gender: '1' })
  expect(await change({ status: '0', nickname: '小鱼', gender: '2', changed: ['gender'] })).toBe('90')
  expect(account(fish)).toEqual({ ...before, nickname: '大鱼', gender: '2' })
  expect(await change({ status: '0', nickname: 'Quovix客服' })).toBe(Answer.notAllowed)
  expect(await change({ status: '1', real_name: '于晓' })).toBe(Answer.notAllowed)
  const photographer = await signIn(deer)
  expect((await photographer.post('/usr/identify/', { status: '1', email: '?', real_name: '林' })).ret).toBe(
    Answer.unfitEmail,
  )
  expect((await photographer.post('/usr/identify/', { status: '1', email: '' })).ret).toBe('90')
  expect(account(deer)).toMatchObject({ email: '', realName: expect.stringContaining('林') })
})

it('binds a WeChat to one account', async () => {
  const { server, signIn, account } = await start()
  const [known, free] = [account(fish)?.wechatOpenid ?? '', 'oFree']
  const identity = { account: '9', openid: free, nickname: '新朋友', sex: 1, city: '', province: '', photo: '' }
  server.wechatIdentities.put(free, identity as never)
  server.wechatIdentities.put(known, { ...identity, openid: known } as never)
  const visitor = await signIn('100000304')
  const bind = async (openid: string) => (await visitor.post('/usr/wechat_bind/', { openid })).ret
  expect([await bind('oNobody'), await bind(known), await bind(free), await bind(free)]).toEqual([
    Answer.notConfirmed,
    Answer.notAllowed,
    '90',
    '90',
  ])
  expect(account('100000304')).toMatchObject({ wechat: '新朋友', wechatOpenid: free })
})

it('lists followed users in pages, none twice and none missing', async () => {
  const { server, signIn } = await start()
  const visitor = await signIn(fish)
  const names: string[] = []
  for (let begin = 0; names.length === begin; begin += 100) {
    const window = { username: '100000202', range_begin: String(begin), range_end: String(begin + 100) }
    const { data } = await visitor.get('/usr/my_fans/', window)
    names.push(...data.map(({ username }: { username: string }) => username))
  }
  expect(new Set(names).size).toBe(server.relations.followersOf.count('100000202'))
  expect(names).toHaveLength(new Set(names).size)
})

it('stores a feedback and its pictures once, though the phone has to retry', async () => {
  const { signIn } = await start()
  const visitor = await signIn(fish)
  const image = await sharp({ create: { width: 60, height: 40, channels: 3, background: 'red' } })
    .jpeg()
    .toBuffer()
  const send = async () => {
    const text = { appeal_choose: '2', appeal_text: '希望日历可以左右滑', appeal_mobile: '12000000301' }
    const { data } = await visitor.post('/main/feedback/', text)
    const form = new FormData()
    form.append('feedback_id', data)
    form.append('image', new Blob([new Uint8Array(image)]))
    await visitor.fetch('/main/feedback_img/', { method: 'POST', body: form })
    return data
  }
  const id = await send()
  expect(await send()).toBe(id)
  const { data } = await (await signIn('100000120')).get('/main/feedback/')
  const kept = data.filter((one: { appeal_text: string }) => one.appeal_text === '希望日历可以左右滑')
  expect(kept).toMatchObject([{ feedback_id: id, imgs: [expect.stringContaining('files/')] }])
  expect((await visitor.get('/main/feedback/')).ret).toBe(Answer.notAllowed)
})

it('shows the staff the newest feedback, however much older one they keep', async () => {
  const { server, signIn } = await start()
  const { feedbacks } = server.store.tables
  const feedback = { username: fish, kind: '1', text: '', contact: '', pictures: [] }
  for (let at = 1; at <= 600; at++) feedbacks.put({ ...feedback, id: `f${at}`, at: server.clock.now() + at })
  const { data } = await (await signIn('100000120')).get('/main/feedback/')
  expect(data.at(-1)).toMatchObject({ feedback_id: 'f600' })
})
