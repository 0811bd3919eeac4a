import { readFileSync } from 'node:fs'
import { afterEach, expect, it, vi } from 'vitest'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { clientVersion, serverBaseUrl } from './ServerConfig'

afterEach(() => {
  vi.unstubAllGlobals()
})

it.each([
  ['the own origin keeps its port', '', 'http://192.168.1.5:8080/files/a.jpg'],
  ['a server set by hand loses it', 'https://other.example:8443', 'https://other.example/files/a.jpg'],
  ['the colon of the scheme is none', 'https://other.example', 'https://other.example/files/a.jpg'],
])('knows where pictures are: %s', (_, override, address) => {
  vi.stubGlobal('location', { origin: 'http://192.168.1.5:8080' })
  PreferencesStore.putString('HANDLEINPUTIP', override || undefined)
  expect(serverBaseUrl('files/a.jpg')).toBe(address)
})

it.each([
  ['files/a.jpg', true],
  ['/upload/2026/小鱼 (1)@2x.v2.JPG_200x200', true],
  ['usr/logout/', false],
  ['usr/logout/?a.jpg', false],
  ['usr/logout/#a.jpg', false],
  ['usr\\logout\\?.jpg', false],
  ['usr/logout/x/..', false],
  ['HTTPS://other.example/a.jpg', false],
  ['//other.example/a.jpg', false],
  ['', false],
])('knows the path of a file from what may be a request: %s', (path, isFile) => {
  vi.stubGlobal('location', { origin: 'http://localhost' })
  PreferencesStore.putString('HANDLEINPUTIP', undefined)
  expect(serverBaseUrl(path)).toBe(`http://localhost/${isFile ? path : 'files/'}`)
})

it('has the version of the package, which the server offers: else each start would ask for an update', () => {
  expect(JSON.parse(readFileSync('package.json', 'utf8')).version).toBe(clientVersion)
})
