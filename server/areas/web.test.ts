import { afterEach, expect, it, vi } from 'vitest'
import { startTestServer } from '../testing.ts'

afterEach(() => vi.unstubAllEnvs())

it('offers the configured version, for download from the address of the request', async () => {
  const { address, visitor } = await startTestServer()
  vi.stubEnv('APP_VERSION', '3.1.0')
  vi.stubEnv('APP_BUILD', '7')
  expect((await visitor.get('/main/version/', { platform: 'android' })).data).toMatchObject({
    version: '3.1.0',
    build_number: '7',
    download_url: `${address}/outside/quovixnest.apk`,
  })
})

it('opens every kind of shared link, with the same query for the app', async () => {
  const { visitor } = await startTestServer()
  const cases = [
    ['t=10&d=w2001', '<h1>'],
    ['t=5&c=100000201&d=s1007', '杭州西湖日系胶片写真'],
    ['t=51&c=100000202&d=', '沈知夏'],
    ['t=7&c=100000205&d=江小满', '江小满'],
    ['t=6&d=c12', '日系'],
    ['t=10&d=w9999', '内容已不存在'],
    ['', '内容已不存在'],
  ]
  for (const [query, text] of cases) {
    const page = await (await visitor.fetch(`/web/share/?u=100000301&${query}`)).text()
    expect(page).toContain(text)
    const link = /class="button" href="\/\?([^"]*)"/.exec(page)?.[1]?.replaceAll('&amp;', '&')
    const asked = new URLSearchParams(`u=100000301&${query}`)
    const expected = ['u', 'c', 't', 'd'].map((key) => [key, asked.get(key) ?? ''])
    expect([...new URLSearchParams(link)]).toEqual(expected)
  }
})

it.each([
  ['1', 'P7H3QD'],
  ['0', 'K2M9XR'],
])('brings the code of an invitation to activity %s into the app', async (activity, code) => {
  const { visitor } = await startTestServer()
  const page = await (await visitor.fetch(`/web/share/?u=100000303&c=100000303&t=8&d=${activity}`)).text()
  expect(page).toContain(`：${code}`)
  expect(page).toContain(`d=${activity}&amp;i=${code}"`)
})

it('counts a shared page once for each visitor and day', async () => {
  const { server, visitor } = await startTestServer()
  const before = server.relations.sharesOf.count('w2001')
  const open = (browser: string) => visitor.fetch('/web/share/?t=10&d=w2001', { headers: { 'user-agent': browser } })
  for (const browser of ['one', 'one', 'two']) await open(browser)
  expect(server.relations.sharesOf.count('w2001')).toBe(before + 2)
})

it('escapes what users wrote, and what the link says', async () => {
  const { server, visitor } = await startTestServer()
  const work = server.store.tables.entries.get('w2001')
  if (work?.kind === 'work') server.store.tables.entries.put({ ...work, title: '<script>alert(1)</script>' })
  const page = await (await visitor.fetch('/web/share/?t=10&d=w2001&u="><script>alert(2)</script>')).text()
  expect(page).not.toContain('<script>')
  expect(page).toContain('&lt;script&gt;alert(1)')
})

it('stands in for the app store and the package', async () => {
  const { address, visitor } = await startTestServer()
  const lookup = JSON.parse(await (await visitor.fetch('/cn/lookup?id=1')).text())
  expect(lookup.results[0].trackViewUrl).toMatch(new RegExp(`^${address}/`))
  const download = await visitor.fetch('/outside/quovixnest.apk')
  expect(download.headers.get('content-length')).toBe(String(3 * 1024 * 1024))
  const { value } = (await download.body?.getReader().read()) ?? {}
  expect(value?.length).toBeLessThan(1024 * 1024)
})

it('shows agreements that are longer than a screen, without scripts', async () => {
  const { visitor } = await startTestServer()
  for (const name of ['agreement', 'privacy', 'camerist']) {
    const page = await (await visitor.fetch(`/about/${name}.html`)).text()
    expect(page.length).toBeGreaterThan(1500)
    expect(page).not.toMatch(/<script|\son\w+=/)
  }
})
