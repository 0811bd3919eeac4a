/*
 * Reads the sources as text and fails when an import breaks the layering. The first test turns the
 * top folder of a file and of each `@/` path it imports into floor numbers and compares them. The
 * second checks what server code and `src/agreed` import. Offending lines are collected and
 * compared with an empty list, so a failure names the files. Paths are relative, so the tests have
 * to run from the project root.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { sep } from 'node:path'
import { expect, it } from 'vitest'

/** From the ground up. A folder imports from those of its own floor, and from the floors below. */
const floors = [
  ...[
    'agreed',
    'core platform',
    'net storage models',
    'ui',
    'wordfilter',
    'im',
    'media',
    'auth',
    'share',
    'people',
    'map',
  ],
  ...['works', 'orders', 'publish', 'pay', 'search', 'home', 'article', 'chat', 'fulfilment', 'camerist', 'user'],
  ...['admin', 'app'],
].map((folders) => folders.split(' '))
/**
 * The index counts from 0: `core/navigator` gives 1. A folder on no floor gives -1.
 */
const floorOf = (path: string) => floors.findIndex((folders) => folders.includes(path.split('/')[0] ?? ''))

/**
 * The pattern asks for a slash, so files directly in `src`, such as this one, are left out.
 */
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

it('gives the server nothing but what both sides agree on', () => {
  const importsOf = (file: string) =>
    [...readFileSync(file, 'utf8').matchAll(/(?:from |import |import\()'([^']+)'/g)].map(([, path = '']) => path)
  // `../src/agreed/answers.ts` passes; any other folder of `src`, or a path starting with `@/`, is
  // reported.
  const taken = readdirSync('server', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .flatMap((file) => importsOf(`server/${file}`).map((path) => `server/${file} takes ${path}`))
    .filter((line) => /\/src\/(?!agreed\/)|takes @\//.test(line))
  expect(taken, 'What the server needs, too, stands in src/agreed').toEqual([])
  // Only siblings with their extension pass: `./answers.ts` does, while `./answers` or a package
  // is reported.
  const besides = readdirSync('src/agreed')
    .filter((file) => !file.endsWith('.test.ts'))
    .flatMap((file) => importsOf(`src/agreed/${file}`).map((path) => `src/agreed/${file} takes ${path}`))
    .filter((line) => !/takes \.\/\w+\.ts$/.test(line))
  expect(besides, 'Whatever stands there runs in Node and in browsers, by itself').toEqual([])
})
