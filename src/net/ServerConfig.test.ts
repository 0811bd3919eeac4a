import { readFileSync } from 'node:fs'
import { afterEach, expect, it, vi } from 'vitest'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { clientVersion, serverBaseUrl } from './ServerConfig'

afterEach(() => {
  vi.unstubAllGlobals()
})

it.each([
  ['the page’s own origin keeps its port', '', 'http://192.168.1.5:8080/files/a.jpg'],
  ['a server set by hand loses its port', 'https://other.example:8443', 'https://other.example/files/a.jpg'],
  ['the colon of the scheme begins no port', 'https://other.example', 'https://other.example/files/a.jpg'],
])('makes the address of a picture: %s', (_, override, address) => {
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
])('tells the path of a file from that of another route: %s', (path, isFile) => {
  vi.stubGlobal('location', { origin: 'http://localhost' })
  PreferencesStore.putString('HANDLEINPUTIP', undefined)
  expect(serverBaseUrl(path)).toBe(`http://localhost/${isFile ? path : 'files/'}`)
})

it('has the version of the package, which the server offers: otherwise each start would ask for an update', () => {
  expect(JSON.parse(readFileSync('package.json', 'utf8')).version).toBe(clientVersion)
})
