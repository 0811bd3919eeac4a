/*
 * Tests the map on two levels. The lookup of regions and the search are called directly, with
 * tables of examples; the location, the surroundings and the tiles are asked over HTTP from a test
 * server, so that the reading of the query is covered too. The expected names and codes depend on
 * the places and divisions that the map code holds.
 */
import { expect, it, vi } from 'vitest'
import { searchPlaces } from '../map/findPlaces.ts'
import { regionAt } from '../map/regionAt.ts'
import { readShapes } from '../map/shapes.ts'
import { startTestServer } from '../testing.ts'

// With spy, the real functions still run and their calls are recorded, so regions are truly looked
// up here while the last test can tell when the shapes are read.
vi.mock('../map/shapes.ts', { spy: true })

/** What the map service says, which has no envelope. */
async function askMap(path: string) {
  // The server starts once per askMap, and the returned function sends it as many queries as the
  // test needs.
  const { address } = await startTestServer()
  return async (query: Record<string, string>) => {
    const response = await fetch(`${address}/outside/map/${path}/?${new URLSearchParams(query)}`)
    return response.json()
  }
}

it.each([
  ['a district', 31.2087, 121.4383, '310104'],
  ['a county right below its province', 30.36, 113.45, '429004'],
  ['a city without districts', 23.02, 113.75, '441900'],
  ['a district between other provinces', 40.0458, 117.4083, '120119'],
  ['a beach outside of the drawn coast', 24.4279, 118.1319, '350203'],
  ['a known place, beyond the border of the district in its address', 39.923914, 116.397128, '110101'],
  ['the open sea', 30, 125, undefined],
  ['a place abroad', 52.5, 13.4, undefined],
  ['swapped coordinates', 121.4383, 31.2087, undefined],
])('tells the region of %s', (_, latitude, longitude, code) => {
  const region = regionAt({ latitude, longitude })
  // A region without an area falls back to its city, which is how a city without districts can be
  // named. No region at all gives undefined, as the last three rows expect.
  expect(region?.areaId ?? region?.cityId).toBe(code)
})

it('has a default for phones without a location, and converts the coordinates of browsers', async () => {
  const locate = await askMap('locate')
  const usual = (await locate({})).location
  const district = { province: '浙江省', city: '杭州市', district: '西湖区', citycode: '330100' }
  expect(usual).toMatchObject({ name: '断桥', street: '北山街', ...district })

  // These are browser coordinates of the default place. After conversion they must lie within
  // 0.0005 degrees of it, which unconverted ones would miss.
  const told = (await locate({ lat: '30.2605', lon: '120.1468' })).location
  expect(told).toMatchObject({ name: '断桥', ...district })
  expect([told.latitude, told.longitude]).toEqual([
    expect.closeTo(usual.latitude, 3),
    expect.closeTo(usual.longitude, 3),
  ])
  // Coordinates that cannot be read give the complete default answer, not an error.
  expect((await locate({ lat: 'x', lon: '999' })).location).toEqual(usual)
})

it.each([
  ['断桥', '', '断桥'],
  ['古城', '大理', '大理古城'],
  ['古城', '大理白族自治州', '大理古城'],
  ['杭州', '', '杭州市'],
  ['朝阳区', '北京市', '朝阳区'],
  ['长沙县', '长沙市', '长沙县'],
  ['吉林', '吉林', '吉林市'],
  ['陵水', '陵水', '陵水黎族自治县'],
  ['西湖断桥。', '', '断桥'],
  ['上海，外滩', '', '外滩源'],
  ['杭州东站', '', undefined],
  ['断桥', '上海', undefined],
  ['', '杭州', undefined],
])('searches %s in %s', (word, city, title) => {
  // Just the first hit counts, so the rows also test the ranking. Undefined stands for a search
  // without hits.
  expect(searchPlaces(word, city)[0]?.title).toBe(title)
})

it('names the places around a point, or at least its district', async () => {
  const around = await askMap('around')
  const near = (await around({ latlng: '30.2581,120.1515', radius: '1000' })).pois
  expect(near.length).toBeGreaterThanOrEqual(12)
  expect(near[0]).toMatchObject({ title: '断桥', city: '杭州市', citycode: '330100', province: '浙江省' })

  // With no named place to offer near this point, the answer is its district with 附近 added, at the
  // very coordinates asked for.
  const [district] = (await around({ latlng: '30.2,120.05', radius: '1000' })).pois
  expect(district).toMatchObject({ title: '西湖区附近', latitude: 30.2, longitude: 120.05 })
  expect((await around({ latlng: 'here' })).pois).toEqual([])
})

it('draws tiles with the names that lie on them, and none beyond the map', async () => {
  // Earlier tests in this file may have read the shapes already, so the count has to start anew
  // before the server does.
  vi.mocked(readShapes).mockClear()
  const { address } = await startTestServer()
  // The shapes are big: they are read when the first tile is drawn.
  expect(readShapes).not.toHaveBeenCalled()
  const ask = (tile: string) => fetch(`${address}/outside/map/tiles/${tile}/`)
  const tile = await ask('12/3415/1686')
  expect(tile.headers.get('content-type')).toContain('image/svg+xml')
  expect(await tile.text()).toContain('断桥')
  // Zoom 2 and 16 lie just outside of the allowed 3 to 15. Zoom 5 has columns 0 to 31, so 32 is
  // the first one beyond, and x is no number.
  for (const beyond of ['2/1/1', '16/0/0', '5/32/0', '5/x/0']) expect((await ask(beyond)).status).toBe(404)
})
