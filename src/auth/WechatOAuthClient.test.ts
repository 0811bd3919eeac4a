/*
 * Checks `WechatOAuthClient` against a scripted platform: `answerWith` replaces `fetch` and hands
 * out the given replies one by one, while the SDK's consent is mocked to succeed at once.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { wechatSdk } from '@/platform/wechatSdk'
import { WechatOAuthClient } from './WechatOAuthClient'

const token = { access_token: 'a', refresh_token: 'r', openid: 'o1' }
const invalid = { errcode: 40001 }
const user = { openid: 'o1', nickname: '小鱼儿' }

/** The platform's answers in their order, and what it was asked. */
function answerWith(...replies: object[]): string[] {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    // Keeps the last part of the path: '/sns/userinfo?openid=o1' splits into '', 'sns', 'userinfo'
    // and 'openid=o1', and the second from the end is 'userinfo'.
    asked.push(address.split(/[/?]/).at(-2) ?? '')
    const reply = replies.shift()
    // Running out of replies acts as a lost network.
    if (!reply) throw new TypeError('network')
    return new Response(JSON.stringify(reply))
  })
  return asked
}

beforeEach(() => {
  vi.spyOn(wechatSdk, 'sendAuth').mockResolvedValue({ errCode: 0, code: 'c' })
})

// A token is renewed once at most: in the second row the second invalid reply ends the attempt,
// and the last two are never fetched.
it.each([
  ['a renewed token', [token, invalid, token, user], '小鱼儿'],
  ['one token that stays invalid', [token, invalid, token, invalid, token, user], undefined],
  ['a used code', [{ errcode: 40029 }], undefined],
  ['a lost network', [token], undefined],
])('identifies a user, or fails: %s', async (_, replies, nickname) => {
  answerWith(...replies)
  const outcome = await WechatOAuthClient.authorise()
  expect(outcome).toEqual(nickname ? expect.objectContaining({ nickname }) : 'failed')
})

it('replaces a call that WeChat has not answered by the next one', async () => {
  const asked = answerWith(token, user, token, user)
  let answerLate = () => {}
  vi.mocked(wechatSdk.sendAuth).mockReturnValueOnce(
    new Promise((resolve) => {
      answerLate = () => resolve({ errCode: 0, code: 'late' })
    }),
  )
  const first = WechatOAuthClient.authorise()
  expect(await WechatOAuthClient.authorise()).toMatchObject(user)
  answerLate()
  expect(await first).toBe('replaced')
  // Two requests, both from the second call: the late code is not exchanged.
  expect(asked).toEqual(['access_token', 'userinfo'])
})
