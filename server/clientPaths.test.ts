import { readdirSync, readFileSync } from 'node:fs'
import type { HTTPMethods } from 'fastify'
import { expect, it } from 'vitest'
import { startTestServer } from './testing.ts'

const code = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
  .map((file) => readFileSync(`src/${file}`, 'utf8'))
  .join('\n')
const find = (pattern: RegExp) => Array.from(code.matchAll(pattern), ([, ...found]) => found)

it('serves each path that the client requests', async () => {
  const { server } = await startTestServer()
  const serves = (url: string, ...methods: string[]) =>
    methods.some((method) => server.http.hasRoute({ method: method as HTTPMethods, url }))

  const calls = find(/(?:ApiClient\.(get|post|put|delete)|fetchRecord)\(\s*'([^']+)'/g) as [
    string | undefined,
    string,
  ][]
  expect(calls.length).toBeGreaterThan(50)
  expect(calls.filter(([method = 'get', path]) => !serves(path, method.toUpperCase()))).toEqual([])

  // Lists and uploads name their paths elsewhere.
  const areas = new Set(calls.map(([, path]) => path.split('/')[1]))
  const named = find(/'(\/\w+\/[\w/]+\/)'/g).flat() as string[]
  const asked = named.filter((path) => areas.has(path.split('/')[1]))
  expect(asked.filter((path) => !serves(path, 'GET', 'POST', 'PUT', 'DELETE'))).toEqual([])
})
