import { expect, it, onTestFinished, vi } from 'vitest'
import { day, minute } from './clock.ts'
import { createServer } from './createServer.ts'
import { RecordFile } from './store/RecordFile.ts'
import { startTestServer, Visitor } from './testing.ts'

it('matches paths with doubled slashes and without a trailing one, and accepts an empty body', async () => {
  const { visitor } = await startTestServer()
  expect((await visitor.get('//main//start')).data).toHaveLength(3)
  const headers = { 'content-type': 'application/json' }
  const reply = await visitor.fetch('/usr/login', { method: 'POST', headers })
  expect([reply.status, await reply.json()]).toEqual([200, { ret: '4004', errmsg: '缺少 username' }])
})

it('compresses long answers for clients that accept gzip', async () => {
  const { visitor } = await startTestServer()
  const encoding = async (path: string, accepted: string) => {
    const response = await visitor.fetch(path, { headers: { 'accept-encoding': accepted } })
    expect((await response.json()).ret).toBe('90')
    return response.headers.get('content-encoding')
  }
  expect(await encoding('/main/recommend/', 'gzip, br')).toBe('gzip')
  expect(await encoding('/main/recommend/', 'identity')).toBeNull()
  expect(await encoding('/search/search_banner/', 'gzip, br')).toBeNull()
})

it('answers a reader with an invalid session as a guest, without sending them to the login', async () => {
  const { visitor } = await startTestServer()
  visitor.cookie = 'username=100000301; Token=0000'
  expect(await visitor.get('/works/independent_display/', { nid: 's1007' })).toMatchObject({ ret: '90' })
})

it('remembers sessions and changes after a restart, and begins with the demo data only once', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000301')
  const account = server.store.tables.accounts.get('100000301')
  if (!account) throw new Error('no account')
  server.store.tables.accounts.put({ ...account, nickname: '大鱼' })
  await server.close()

  const second = await createServer({ folder: server.store.folder })
  try {
    const again = new Visitor(await second.listen(0))
    again.cookie = visitor.cookie
    const sharer = await again.fetch('/web/share/?t=7&c=100000301')
    expect(await sharer.text()).toContain('大鱼')
    const { username = '', Token = '' } = Object.fromEntries(visitor.cookie.split('; ').map((pair) => pair.split('=')))
    expect(second.sessions.find(username, Token)?.nickname).toBe('大鱼')
  } finally {
    await second.close()
  }
})

it('ends a session thirty days after its last request', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000301')
  server.clock.advance(29 * day)
  // An upload does not renew the cookies: before its answer arrives, another user may have logged in there.
  const upload = await visitor.fetch('/usr/up_photo/', { method: 'POST', body: new FormData() })
  expect(upload.headers.getSetCookie()).toEqual([])
  // Other requests renew them for thirty days.
  const reply = await visitor.fetch('/main/start/')
  expect(reply.headers.getSetCookie()).toEqual(visitor.cookie.split('; ').map((pair) => expect.stringContaining(pair)))
  server.clock.advance(29 * day)
  server.runMinuteJobs()
  expect(server.store.tables.sessions.size).toBe(1)
  server.clock.advance(day + minute)
  server.runMinuteJobs()
  expect(server.store.tables.sessions.size).toBe(0)
})

it('still answers requests that only read when the disk is full', async () => {
  const { server, visitor, signIn } = await startTestServer()
  const staff = await signIn('100000120')
  await visitor.login('100000201')
  server.clock.advance(day)
  vi.spyOn(RecordFile.prototype, 'write').mockImplementation(() => {
    throw new Error('database or disk is full')
  })
  vi.spyOn(console, 'error').mockReturnValue()
  onTestFinished(() => void vi.restoreAllMocks())
  const paths = ['/usr/camerist_bill/', '/main/best_today/', '/usr/center/', '/main/recommend/']
  for (const path of paths) expect([path, (await visitor.get(path)).ret]).toEqual([path, '90'])
  expect((await staff.get('/web/server_count/', { day: '2026-12-31' })).ret).toBe('90')
  expect((await visitor.fetch('/web/share/?t=1&d=w2001')).status).toBe(200)
  expect((await visitor.post('/usr/my_focus/', { focus_user: '100000210', focus: '1' })).ret).toBe('5000')
})

it.each(['cross-site', 'same-site'])('ignores the cookies of a form from another site (%s)', async (site) => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000201')
  await visitor.get('/works/up_series/')
  const before = [visitor.cookie, server.store.tables.drafts.all()]
  const ask = async (path: string, form?: Record<string, string>) => {
    const sent = form && { method: 'POST', body: new URLSearchParams(form) }
    return (await visitor.fetch(path, { ...sent, headers: { 'sec-fetch-site': site } })).json()
  }
  expect(await ask('/usr/my_focus/', { focus_user: '100000210' })).toMatchObject({ ret: '4101' })
  expect(await ask('/works/up_series/')).toMatchObject({ ret: '4101' })
  await ask('/usr/logout/', {})
  await ask('/usr/login/', { username: '12000000202', status: '0', password: 'Quovix2026' })
  expect([visitor.cookie, server.store.tables.drafts.all()]).toEqual(before)
  expect((await visitor.get('/works/get_worksid/')).ret).toBe('90')
  expect((await visitor.fetch('/works/up_series/', { method: 'HEAD' })).status).toBe(404)
})

it('answers an <img> or <script> by files alone, and a link by pages alone, so that neither can trigger an action (CSRF)', async () => {
  const { server, visitor, address } = await startTestServer()
  await visitor.login('100000201')
  const { spu_id } = await visitor.get('/works/up_series/')
  const { drafts, shares } = server.store.tables
  const before = [drafts.all(), shares.size]
  const ways: Record<string, Record<string, string>> = {
    'a picture': { 'sec-fetch-dest': 'image' },
    'a script': { 'sec-fetch-dest': 'script' },
    'a picture over plain http': { accept: 'image/avif,image/webp,*/*;q=0.8' },
    'a style over plain http': { accept: 'text/css,*/*;q=0.1' },
    'a clip over plain http': { range: 'bytes=0-' },
    'a script over plain http': { accept: '*/*', referer: `${address}/` },
  }
  for (const [way, headers] of Object.entries(ways)) {
    const ask = async (path: string) => [way, (await visitor.fetch(path, { headers })).ok]
    expect(await ask(`/works/up_series/?spu_id=${spu_id}`)).toEqual([way, false])
    for (const path of ['/files/seed/face-201.jpg_60x60', '/outside/map/tiles/3/6/3/'])
      expect(await ask(path)).toEqual([way, true])
  }
  // A request of a script on the page, and one of an app, which needs not say what it accepts.
  for (const [key, value] of [
    ['sec-fetch-dest', 'empty'],
    ['version', '3.0.9'],
  ] as const) {
    const headers = { ...ways['a script over plain http'], [key]: value }
    expect((await visitor.fetch('/main/start/', { headers })).status).toBe(200)
  }
  const openings: Record<string, string>[] = [
    { 'sec-fetch-dest': 'document' },
    { 'sec-fetch-dest': 'iframe' },
    { accept: 'text/html,application/xhtml+xml' },
  ]
  for (const headers of openings) {
    expect((await visitor.fetch(`/works/up_series/?spu_id=${spu_id}`, { headers })).status).toBe(404)
    expect((await visitor.fetch('/outside/sms/', { headers })).status).toBe(200)
  }
  expect((await visitor.fetch('/web/share/?t=1&d=w2001', { headers: ways['a picture'] })).status).toBe(404)
  expect([drafts.all(), shares.size]).toEqual(before)
})
