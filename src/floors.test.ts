import { readdirSync, readFileSync } from 'node:fs'
import { sep } from 'node:path'
import { expect, it } from 'vitest'

/** From the ground up. A folder imports from those of its own floor, and from the floors below. */
const floors = [
  ...['core platform', 'net storage models', 'ui', 'wordfilter', 'im', 'media', 'auth', 'share', 'people', 'map'],
  ...['works', 'orders', 'publish', 'pay', 'search', 'home', 'article', 'chat', 'fulfilment', 'camerist', 'user'],
  ...['admin', 'app'],
].map((folders) => folders.split(' '))
const floorOf = (path: string) => floors.findIndex((folders) => folders.includes(path.split('/')[0] ?? ''))

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll(sep, '/'))
  .filter((file) => /\/.*\.tsx?$/.test(file))

it('imports nothing from above', () => {
  const upward = files.flatMap((file) => {
    const imports = [...readFileSync(`src/${file}`, 'utf8').matchAll(/(?:from|import|\()\s*'@\/([^']+)'/g)]
    const above = imports.map(([, path = '']) => path).filter((path) => floorOf(path) > floorOf(file))
    return above.map((path) => `${file} stands on the floor of ${floors[floorOf(file)]}, below ${path}`)
  })
  expect(
    upward,
    'Open pages by RouteTable names, tell changes on eventBus, or fill an interface in connectServices.ts',
  ).toEqual([])
  expect(
    files.filter((file) => floorOf(file) < 0),
    'Folders without a floor',
  ).toEqual([])
})
