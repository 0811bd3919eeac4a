import type { Page } from 'playwright'
import { pointOf } from '../server/map/distance.ts'
import { drawTile } from '../server/map/drawTile.ts'
import { cities } from '../server/map/places.ts'
import { pixelOf, tileSize } from '../server/map/projection.ts'
import type { Figure } from './Figure.ts'
import { withServer } from './withServer.ts'

const range = (from: number, to: number, step = 1) =>
  Array.from({ length: Math.ceil((to - from) / step) }, (_, index) => from + index * step)

/** All of China, and the cities where people look closely. */
const points = [
  ...range(74, 135).flatMap((longitude) => range(18, 54).map((latitude) => ({ latitude, longitude }))),
  ...Object.values(cities).flatMap(({ places }) => places.map(({ at }) => pointOf(at))),
]

function drawMany(): Figure[] {
  drawTile(9, 427, 210)
  const sizes: number[] = []
  const start = performance.now()
  for (const zoom of range(3, 16)) {
    const tiles = points.map((point) => {
      const { x, y } = pixelOf(point, zoom)
      return `${Math.floor(x / tileSize)}/${Math.floor(y / tileSize)}`
    })
    for (const tile of new Set(tiles)) {
      const [x = 0, y = 0] = tile.split('/').map(Number)
      sizes.push(Buffer.byteLength(drawTile(zoom, x, y)) / 1024)
    }
  }
  const time = (performance.now() - start) / sizes.length
  return [
    { name: 'Largest tile of the map', value: Math.max(...sizes), limit: 60, unit: 'KB' },
    { name: 'Drawing a tile of the map', value: time, limit: 10, unit: 'ms' },
  ]
}

/** Drags the map with the mouse, and waits until its new tiles are loaded. */
async function pan(page: Page, distance: number) {
  await page.mouse.move(190, 400)
  await page.mouse.down()
  await page.mouse.move(190 + distance, 400, { steps: 10 })
  // Held still for a moment: without it the map glides on.
  await page.waitForTimeout(200)
  await page.mouse.up()
  await page.waitForLoadState('networkidle')
}

/** Tiles that are fetched again when the user pans there and back. */
async function panThereAndBack(): Promise<Figure> {
  const fetched: string[] = []
  await withServer(async (address, browser) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 } })
    const session = await page.context().newCDPSession(page)
    await session.send('Network.enable')
    session.on('Network.responseReceived', ({ response }) => {
      if (response.url.includes('/map/tiles/') && !response.fromDiskCache) fetched.push(response.url)
    })
    await page.goto(`${address}/?t=5&d=s1007&c=100000201&u=100000301`)
    await page.getByRole('button', { name: '随便逛逛' }).click()
    await page.getByRole('button', { name: '断桥' }).click()
    await page.locator('[data-route="/showMapPage"] .leaflet-tile-loaded').first().waitFor()
    for (const distance of [-180, -180, -180, -180, 180, 180, 180, 180]) await pan(page, distance)
  })
  if (fetched.length < 10) throw new Error(`The map fetched only ${fetched.length} tiles`)
  return { name: 'Tiles fetched twice by panning', value: fetched.length - new Set(fetched).size, limit: 0, unit: '' }
}

export async function benchMaps(): Promise<Figure[]> {
  return [...drawMany(), await panThereAndBack()]
}
