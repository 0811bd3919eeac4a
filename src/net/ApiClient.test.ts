/*
 * Runs `ApiClient` against a real HTTP server on this machine, so that requests pass through the
 * actual network code. Each test puts its own listener into `answer`, sends a request and checks
 * the response, the toast and the effect on the session. The signed-in user is played by a stubbed
 * `document` whose cookie the tests change while requests are under way. Mocks of the toast and of
 * `endSession` start afresh before each test.
 */
import { createServer, type RequestListener, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { serverTime } from '@/core/serverTime'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { showToast } from '@/platform/showToast'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ApiClient } from './ApiClient'
import { login } from './login'

// Vitest moves this call above the imports, so `ApiClient` gets the mocked toast as well.
vi.mock('@/platform/showToast', () => ({ showToast: vi.fn() }))

let answer: RequestListener
/**
 * The arrow looks up `answer` at each request, so a test can replace the listener while the server
 * keeps running.
 */
const server = createServer((request, response) => answer(request, response))

const html = (status: number) => (_: unknown, response: ServerResponse) =>
  response.writeHead(status, { 'content-type': 'text/html' }).end('<h1>nginx</h1>')
const json = (body: object) => (_: unknown, response: ServerResponse) => response.end(JSON.stringify(body))

/**
 * Never replies. Once the request has arrived, it moves the fake clock 30 seconds on, so the
 * client's timeout fires without a real wait.
 */
const silence: RequestListener = () => void vi.advanceTimersByTime(30_000)

describe('ApiClient', () => {
  beforeAll(async () => {
    // Port 0 lets the system choose a free port, which is known only once the server listens. The
    // address is therefore stored afterwards.
    await new Promise<void>((resolve) => server.listen(0, resolve))
    PreferencesStore.putString('HANDLEINPUTIP', `http://localhost:${(server.address() as AddressInfo).port}`)
  })
  afterAll(() => {
    // `close` alone would wait for connections that are still in use, such as one that never got
    // its reply.
    server.closeAllConnections()
    server.close()
  })
  beforeEach(() => {
    vi.mocked(showToast).mockClear()
    ApiClient.endSession = vi.fn()
  })

  // The last two cases fail at different steps of `readReply`: a numeric `ret` is rejected by
  // `isReply`, while `{}` passes it but has no code.
  it.each<[string, RequestListener, string]>([
    ['no answer', silence, '响应超时~'],
    ['a broken connection', (request) => request.destroy(), '网络连接超时~'],
    ['404', html(404), '未找到资源~'],
    ['500', html(500), '服务器异常~'],
    ['502', html(502), '请求失败'],
    ['no JSON', html(200), '请求失败'],
    ['an empty reply', (_, response) => response.end(), '请求失败'],
    ['"ret" as a number', json({ ret: 90, data: [] }), '请求失败'],
    ['an empty object', json({}), '请求失败'],
  ])('tells why no valid answer came: %s', async (_, listener, text) => {
    answer = listener
    // Must come before the request, so that its timeout is set on the fake clock. Only these two
    // functions are faked, which leaves the rest of Node's scheduling to carry the request.
    if (listener === silence) vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const response = await ApiClient.post('/usr/my_focus/', { username: '1' }, { toast: true })
    vi.useRealTimers()
    expect(response).toMatchObject({ ret: '0', data: undefined, message: text })
    expect(showToast).toHaveBeenCalledExactlyOnceWith(text, { place: 'top' })
  })

  it('says when there is no network at all', async () => {
    answer = (request) => request.destroy()
    ConnectivityMonitor.lastResult = 'none'
    expect((await ApiClient.get('/')).message).toBe('网络未连接~')
  })

  it('goes by the server’s clock from the first answer on', async () => {
    // One day back, in milliseconds. The `date` header holds whole seconds only, hence the
    // tolerance below.
    const told = Date.now() - 86_400_000
    answer = (_, response) => response.setHeader('date', new Date(told).toUTCString()).end('{"ret":"90"}')
    await ApiClient.get('/')
    expect(Math.abs(serverTime() - told)).toBeLessThan(5000)
  })

  it('names a later time with each request, though the phone’s clock is set back', async () => {
    const times: number[] = []
    answer = (request, response) => {
      times.push(Number(request.headers['sent-at']))
      response.end()
    }
    await ApiClient.post('/')
    // Puts the clock back to 1970 between the two requests; `sent-at` must still grow.
    vi.spyOn(Date, 'now').mockReturnValue(1)
    await ApiClient.post('/')
    vi.mocked(Date.now).mockRestore()
    expect(times[1]).toBeGreaterThan(times[0] ?? 0)
  })

  // The same reply without `ret` goes to both methods: `hasData` is true only for the GET, so the
  // POST counts as unanswered. `toStrictEqual` also demands that the key `place` is gone, not
  // merely undefined.
  it('takes a GET that brings data without a code as a success, and null as no value', async () => {
    answer = json({ data: { title: 'A', place: null } })
    expect((await ApiClient.get('/')).data).toStrictEqual({ title: 'A' })
    expect((await ApiClient.post('/')).ok).toBe(false)
  })

  // A refusal has a code of its own, so `isUnanswered` is false and `toast: true` has no effect.
  // The `data` in the body is withheld because `ok` is false.
  it('leaves it to the caller to show a refusal', async () => {
    answer = json({ ret: '4008', data: { left: 1 } })
    const response = await ApiClient.get('/', {}, { toast: true })
    expect(response).toMatchObject({ ret: '4008', data: undefined, message: '手机号已注册' })
    expect(showToast).not.toHaveBeenCalled()
  })

  // Follows the order in `reasonOr`: `errmsg` first, then the message of a telling code, then the
  // page's text. For "4101" the response is unanswered with an empty message, so the result is
  // empty despite the text passed in.
  it.each([
    ['in the server’s words', '{"ret":"4001","errmsg":"已有订单"}', '已有订单'],
    ['in the page’s words', '{"ret":"4001"}', '绑定失败'],
    ['by the code, where that says more', '{"ret":"4002"}', '短信验证码错误'],
    ['in the page’s words, when no answer came', '', '绑定失败'],
    ['not at all, when the login has ended', '{"ret":"4101"}', ''],
  ])('says why a request has failed %s', async (_, reply, reason) => {
    answer = (_, response) => response.end(reply)
    expect((await ApiClient.post('/')).reasonOr('绑定失败')).toBe(reason)
  })

  // `request` throws after ending the session, and `send` turns that into a response with an empty
  // message, which is what suppresses the toast.
  it('ends the session when the server says "not signed in", and shows no toast', async () => {
    answer = json({ ret: '4101' })
    expect(await ApiClient.get('/', {}, { toast: true })).toMatchObject({ ret: '0', message: '' })
    expect(ApiClient.endSession).toHaveBeenCalledOnce()
    expect(showToast).not.toHaveBeenCalled()
  })

  it.each([
    ['another login has followed', 'Token=new', 0],
    ['it is still the same login', 'Token=old', 1],
    ['there is none any more', '', 1],
  ])('applies a late "not signed in" only to the login of its request: %s', async (_, cookie, ends) => {
    const browser = { cookie: 'Token=old' }
    vi.stubGlobal('document', browser)
    // The cookie changes after the request has left but before its reply, so `request` compares
    // "old" with what is there now. Only a different, non-empty token spares the session.
    answer = (request, response) => {
      browser.cookie = cookie
      json({ ret: '4101' })(request, response)
    }
    expect((await ApiClient.get('/')).ok).toBe(false)
    expect(ApiClient.endSession).toHaveBeenCalledTimes(ends)
    vi.unstubAllGlobals()
  })

  it('cancels the requests of a login that has ended, and no others, without a toast', async () => {
    const browser = { cookie: 'Token=old' }
    vi.stubGlobal('document', browser)
    const answers: (() => void)[] = []
    // Replies are held back in a list, so that the login can change while requests are still open.
    answer = (request, response) => answers.push(() => json({ ret: '90' })(request, response))
    const old = ApiClient.get('/', {}, { toast: true })
    await vi.waitUntil(() => answers.length === 1)
    browser.cookie = 'Token=new'
    const present = ApiClient.get('/')
    await vi.waitUntil(() => answers.length === 2)
    // Taking the new login cancels the request sent with the old token; the one sent with the new
    // token survives. Later `forget` cancels the last request in the same way.
    login.take()
    for (const send of answers) send()
    expect(await old).toMatchObject({ ret: '0', message: '' })
    expect((await present).ok).toBe(true)
    const last = ApiClient.get('/', {}, { toast: true })
    await vi.waitUntil(() => answers.length === 3)
    login.forget()
    answers[2]?.()
    expect(await last).toMatchObject({ ret: '0', message: '' })
    expect(showToast).not.toHaveBeenCalled()
    vi.unstubAllGlobals()
  })

  // `before` is the cookie when the page takes its login, `after` the one found when it sends. If
  // the user has changed, nothing reaches the server and `beginAnew` is called instead.
  it.each([
    ['is still the same', 'username=301', 'username=301; Token=new', 1],
    ['is over', 'username=301', '', 1],
    ['now belongs to another user', 'username=301', 'username=201', 0],
    ['has begun in another window', '', 'username=201', 0],
  ])('sends requests and logs out only for the user of the page: the login %s', async (_, before, after, sent) => {
    const browser = { cookie: before }
    vi.stubGlobal('document', browser)
    login.take()
    login.beginAnew = vi.fn()
    browser.cookie = after
    const asked = vi.fn(json({ ret: '90' }))
    answer = asked
    expect((await ApiClient.post('/', {}, { toast: true })).ok).toBe(sent === 1)
    login.forget()
    expect(asked).toHaveBeenCalledTimes(sent)
    // The stub's cookie is a plain property, so any write by `forget` shows as a change. Another
    // user's cookie must stay untouched.
    expect(browser.cookie === after).toBe(sent === 0)
    expect(vi.mocked(login.beginAnew).mock.calls.length > 0).toBe(sent === 0)
    expect(showToast).not.toHaveBeenCalled()
    vi.unstubAllGlobals()
  })

  it('ends the session after another window has signed out, before a chat sends anything more', () => {
    const browser = { cookie: 'username=301' }
    vi.stubGlobal('document', browser)
    login.take()
    login.end = vi.fn()
    // Array elements are evaluated from left to right, so the count already includes a call to
    // `end` made by `isAlive`.
    expect([login.isAlive(), vi.mocked(login.end).mock.calls.length]).toEqual([true, 0])
    browser.cookie = ''
    expect([login.isAlive(), vi.mocked(login.end).mock.calls.length]).toEqual([false, 1])
    vi.unstubAllGlobals()
  })

  it('sends parameters in the query or the body, and reads JSON without a content type', async () => {
    answer = async (request, response) => {
      const body = (await request.toArray()).join('')
      json({ ret: '90', data: `${request.method} ${request.url} ${body}` })(request, response)
    }
    // Covers a list, which repeats its key with `[]`, and an empty list and an undefined value,
    // which are both left out. The paths below also show doubled slashes being merged.
    const query = { a: 1, of: ['x y', '鱼'], none: [], gone: undefined }
    expect((await ApiClient.get('/orders//', query)).data).toBe('GET /orders/?a=1&of%5B%5D=x+y&of%5B%5D=%E9%B1%BC ')
    expect((await ApiClient.delete('//usr/my_wish/', { a: 1 })).data).toBe('DELETE /usr/my_wish/ {"a":1}')
    expect((await ApiClient.post('/usr/logout/', {})).data).toBe('POST /usr/logout/ ')
  })
})
