import { expect, it } from 'vitest'
import { dayText } from '../clock.ts'
import { abroad, codeOf, isSameRegion } from '../map/isSameRegion.ts'
import type { Region, Series, SeriesForm } from '../tables/series.ts'
import { startTestServer } from '../testing.ts'

const day = 24 * 60 * 60 * 1000

it('finds something for every word that the app suggests', async () => {
  const { visitor } = await startTestServer()
  const hints = (await visitor.get('/search/search_banner/')).data
  const hotWords = (await visitor.get('/search/hotsearch/')).data
  const count = async (path: string, keywords: string) => (await visitor.get(path, { keywords })).data.length
  // The search field shows the last one while there is no hint.
  for (const word of [...hints, ...hotWords, '杭州汉服旅拍']) {
    expect(await count('/search/mainsearch/', word), word).toBeGreaterThanOrEqual(3)
    expect(await count('/search/search_works/', word), word).toBeGreaterThanOrEqual(5)
  }
})

it('finds the same with punctuation around and between the words, or with an unknown word', async () => {
  const { visitor } = await startTestServer()
  const find = async (path: string, keywords: string) =>
    (await visitor.get(`/search/${path}/`, { keywords })).data.map(({ title, nickname }: Record<string, string>) =>
      path === 'search_camerist' ? nickname : title,
    )
  for (const [path, plain, ...others] of [
    ['mainsearch', '汉服', '#汉服', '汉服。', '「汉服」'],
    ['mainsearch', '杭州 汉服', '杭州，汉服', '杭州、汉服', '＃杭州＃汉服'],
    ['search_works', '日系', '日系jk', '#日系', 'JK日系'],
    ['search_camerist', '林见鹿', '@林见鹿', '林见鹿，'],
  ] as const) {
    const found = await find(path, plain)
    expect(found.length, plain).toBeGreaterThan(0)
    for (const typed of others) expect(await find(path, typed), typed).toEqual(found)
  }
  expect(await find('mainsearch', '★')).toEqual([])
})

it('shows what fits best first: a named city before all, unless the request asks for another order', async () => {
  const { visitor } = await startTestServer()
  const find = async (keywords: string, order: object = {}) =>
    (await visitor.get('/search/mainsearch/', { keywords, order_by: 'grade', desc: '0', ...order })).data.map(
      ({ limit, grade }: Record<string, string>) => ({ city: limit?.split(',')[1], grade: Number(grade) }),
    )
  for (const [words, city, others] of [
    ['杭州汉服旅拍', '杭州市', true],
    ['厦门婚纱照', '厦门市', true],
    ['婚纱照，厦门', '厦门市', false],
  ] as const) {
    const cities = (await find(words)).map((series: { city: string }) => series.city)
    const there = cities.filter((name: string) => name === city).length
    expect(new Set(cities.slice(0, there)), words).toEqual(new Set([city]))
    expect(cities.length > there, words).toBe(others)
  }
  const first = async (path: string, keywords: string) => (await visitor.get(path, { keywords })).data[0]
  // Other series of the same photographer lie at the lake, too, and one has a better grade.
  expect((await first('/search/mainsearch/', '西湖')).title).toContain('西湖')
  // Newer works are from 苏州, which is half of the word.
  expect((await first('/search/search_works/', '苏州河')).place_name).toContain('苏州河')
  // A style's code has taken the place of the typed word.
  expect(await find('1001 330000', { text: '写真' })).toEqual(await find('写真 330000'))
  const grades = (await find('厦门婚纱照', { strictly: '1' })).map(({ grade }: { grade: number }) => grade)
  expect(grades).toEqual(grades.toSorted((one: number, other: number) => other - one))
})

const zhejiang = { provinceName: '浙江省', provinceId: '330000' }
const hangzhou = { ...zhejiang, cityName: '杭州市', cityId: '330100' }
const beijing = { provinceName: '北京市', provinceId: '110000' }

it.each<[string, Region, string, boolean]>([
  ['a city in its province', hangzhou, '330000', true],
  ['a city by one of its districts', hangzhou, '330106', true],
  ['another city', hangzhou, '330200', false],
  ['a whole province by its city', { ...zhejiang, cityName: '全浙江省', cityId: '330000' }, '330200', true],
  [
    'a whole city with the code of a district',
    { provinceName: '天津市', provinceId: '120000', cityName: '全天津市', cityId: '120101' },
    '120116',
    true,
  ],
  [
    'a county that only sounds like a whole',
    {
      ...{ provinceName: '安徽省', provinceId: '340000', cityName: '滁州市', cityId: '341100' },
      ...{ areaName: '全椒县', areaId: '341124' },
    },
    '341125',
    false,
  ],
  ['Beijing for abroad', beijing, abroad, false],
])('matches regions: %s', (_, region, code, isSame) => {
  expect(isSameRegion(codeOf(region), code)).toBe(isSame)
})

it('narrows series by all that the result page offers, and ignores what it cannot read', async () => {
  const { server, visitor } = await startTestServer()
  const { entries } = server.store.tables
  const all = entries.all().filter((entry) => entry.kind === 'series')
  for (const series of all) entries.put({ ...series, isOnSale: false })
  const inDays = (days: number) => dayText(server.clock.now() + days * day)
  const [first, second] = all as [Series, Series]
  const offer = (series: Series, title: string, form: Partial<SeriesForm>, price: string, people: string) => {
    const packages = [{ ...series.form.packages[0], basic_price: price, people_numbers: people }]
    const open = { bookable: '9000', workdays: [0, 1, 2, 3, 4, 5, 6], can_not_reserve_days: [] }
    const whole = { ...series.form, ...open, ...form, title, packages } as SeriesForm
    entries.put({ ...series, author: '100000210', isOnSale: true, form: whole })
  }
  const lake = { category: '1001', style: ['2001', '2004'], limit: hangzhou, scene: '3001', others: ['6001', '6004'] }
  const wall = { category: '1004', style: ['2004'], limit: beijing, scene: '3002', others: ['6004'] }
  offer(first, '湖', { ...lake, flash: '1', can_not_reserve_days: [inDays(200)] }, '599', '1')
  offer(second, '墙', { ...wall, flash: '0' }, '2599', '4')

  const digits = (text: string) => text.replaceAll('-', '')
  const cases: [query: string, found: string][] = [
    ['', '墙湖'],
    ['keywords=330000', '湖'],
    ['keywords=330106', '湖'],
    ['keywords=330200', ''],
    ['keywords=2004', '墙湖'],
    ['keywords=2004 1004', '墙'],
    ['keywords=2001 110000', ''],
    ['keywords=湖 330100 2001', '湖'],
    [`keywords=${'湖'.repeat(60)} 110000`, ''],
    [`tm=${digits(inDays(200))}`, '墙'],
    [`tm=${digits(inDays(201))}`, '墙湖'],
    [`tm=${digits(inDays(201))}&keywords=2001`, '湖'],
    [`tm=${digits(inDays(-1))}`, ''],
    ['tm=20240230', '墙湖'],
    ['flash_order=true', '湖'],
    ['flash_order=false', '墙湖'],
    ['price_floor=600&price_cap=1000', '墙'],
    ['price_floor=10&price_cap=999', '湖'],
    ['peoples=2', '墙'],
    ['sence[]=3001&sence[]=3002', '墙湖'],
    ['addtional[]=6001&addtional[]=6004', '湖'],
    ['tm=20261399&price_cap=x&price_floor=&peoples=-1&sence=9&keywords=999999 写真', '湖'],
  ]
  const found = []
  for (const [query] of cases) {
    const { data } = (await (await visitor.fetch(`/search/mainsearch/?${query}`)).json()) as {
      data: { title: string }[]
    }
    found.push([
      query,
      data
        .map(({ title }: { title: string }) => title)
        .sort()
        .join(''),
    ])
  }
  expect(found).toEqual(cases)
})

it.each([
  ['/search/mainsearch/', 'order_by', 'grade'],
  ['/search/mainsearch/', 'order_by', 'sales'],
  ['/search/mainsearch/', 'order_by', 'upload_tm'],
  ['/search/search_works/', 'sort_by', 'upload_tm'],
])('sorts what %s finds: %s=%s, the highest first', async (path, key, order) => {
  const { visitor } = await startTestServer()
  const { data } = await visitor.get(path, { [key]: order, desc: '0' })
  const values = data.map((record: Record<string, string>) => Number(record[order]?.replace(/[-: ]/g, '')))
  expect(new Set(values).size).toBeGreaterThan(3)
  expect(values).toEqual(values.toSorted((one: number, other: number) => other - one))
})

it('finds works by their place, as a region and as the surroundings of a point', async () => {
  const { visitor } = await startTestServer()
  const places = async (query: Record<string, string>) => {
    const { data } = await visitor.get('/search/search_works/', query)
    return new Set(data.map(({ place_name }: { place_name: string }) => place_name.slice(0, 3)))
  }
  expect(await places({ keywords: '440000' })).toEqual(new Set(['广州市', '深圳市']))
  expect(await places({ keywords: '330106' })).toEqual(new Set(['杭州市']))
  const point = { lat: '30.2581', lon: '120.1515' }
  expect(await places(point)).toEqual(new Set(['杭州市']))
  expect(await places({ ...point, region: '440000' })).toEqual(new Set(['广州市', '深圳市']))
  expect((await places({ lat: 'here', lon: '' })).size).toBeGreaterThan(5)
})

it('finds users by user name, then by nickname: photographers first, and no banned ones', async () => {
  const { server, visitor } = await startTestServer()
  const { accounts } = server.store.tables
  const rename = (username: string, nickname: string, isBanned = false) => {
    const account = accounts.get(username)
    if (account) accounts.put({ ...account, nickname, isBanned })
  }
  rename('100000301', '鹿 Ａ')
  rename('100000203', '鹿 a')
  rename('100000204', '鹿 A', true)
  rename('100000302', '100000301 的鹿')
  const find = async (keywords: string) => {
    const { data } = await visitor.get('/search/search_camerist/', { keywords, range_begin: '0', range_end: '19' })
    return data.map(({ username }: { username: string }) => username)
  }
  expect(await find('鹿 a')).toEqual(['100000203', '100000301'])
  expect(await find('100000301')).toEqual(['100000301', '100000302'])
  rename('100000301', '鹿')
  expect((await find('鹿'))[0]).toBe('100000301')
})
