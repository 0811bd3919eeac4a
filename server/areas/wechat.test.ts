import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { minute } from '../clock.ts'
import { startTestServer, type Visitor } from '../testing.ts'

/**
 * Any two texts will do: the platform checks just that neither is empty.
 */
const app = { appid: 'wx1', secret: 's' }

/** Asks WeChat who the user is, as the app does it. */
async function authorise(visitor: Visitor, account: string): Promise<string> {
  const consent = await visitor.post('/outside/wechat/authorize/', { account, scope: 'snsapi_userinfo', state: '' })
  const token = await visitor.get('/sns/oauth2/access_token', { ...app, code: String(consent.code) })
  // The reply is dropped, but the request matters: it is what stores the identity that login and
  // registration look up.
  await visitor.get('/sns/userinfo', { access_token: String(token.access_token), openid: String(token.openid) })
  return String(token.openid)
}

it('signs in a user whom WeChat has just identified, once', async () => {
  const { server, visitor } = await startTestServer()
  const openid = await authorise(visitor, '1')
  const logIn = () => visitor.post('/usr/wechat_login/', { openid })
  expect(await logIn()).toMatchObject({ ret: '90', data: { username: '100000301', wechat: '小鱼儿' } })
  expect((await logIn()).ret).toBe(Answer.notConfirmed)
  await authorise(visitor, '1')
  // The second identity is fresh and unused, so here it is its age that gets it refused.
  server.clock.advance(15 * minute)
  expect((await logIn()).ret).toBe(Answer.notConfirmed)
})

it('binds a new WeChat to the account of a number, or to a new one', async () => {
  const { visitor } = await startTestServer()
  const bind = async (account: string, mobile: string) => {
    const openid = await authorise(visitor, account)
    // Being unknown does not use up the identity, so the registration below can send the same
    // `openid`.
    expect(await visitor.post('/usr/wechat_login/', { openid })).toEqual({
      ret: Answer.done,
      data: Answer.unknownMobile,
    })
    await visitor.get('/usr/wechat_register/', { mobile })
    return visitor.post('/usr/wechat_register/', { mobile, check_code: '123456', openid, nickname: 'x', photo: 'x' })
  }
  // This number's account already has a WeChat, so it is refused when asking for the SMS code,
  // before the phone shows a form.
  expect((await visitor.get('/usr/wechat_register/', { mobile: '12000000301' })).ret).toBe(Answer.mobileTaken)
  expect((await bind('2', '12000000304')).data).toMatchObject({ username: '100000304', wechat: '山野来信' })
  const { data } = await bind('3', '13912345678')
  expect(data).toMatchObject({ nickname: '一颗薄荷糖', mobile: '13912345678' })
  expect((await visitor.fetch(`/${data.photo}`)).status).toBe(200)

  // Registration used up the earlier identity, so WeChat has to confirm the user again before the
  // login can find the new account.
  const openid = await authorise(visitor, '3')
  expect((await visitor.post('/usr/wechat_login/', { openid })).data.username).toBe(data.username)
})

it('accepts a code once, and renews an expired access token by the refresh token', async () => {
  const { server, visitor } = await startTestServer()
  const { code } = await visitor.post('/outside/wechat/authorize/', { account: '1' })
  const exchange = () => visitor.get('/sns/oauth2/access_token', { ...app, code: String(code) })
  const { access_token, refresh_token, openid } = await exchange()
  expect((await exchange()).errcode).toBe(40029)
  const ask = (token: unknown) => visitor.get('/sns/userinfo', { access_token: String(token), openid: String(openid) })
  // 120 minutes are the 7200 seconds that the platform names as `expires_in`: the token has lapsed
  // at the limit itself.
  server.clock.advance(120 * minute)
  expect((await ask(access_token)).errcode).toBe(40001)
  const renewed = await visitor.get('/sns/oauth2/refresh_token', { ...app, refresh_token: String(refresh_token) })
  expect(await ask(renewed.access_token)).toMatchObject({ openid, nickname: '小鱼儿' })
})
