import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { handleScannedUrl } from './handleScannedUrl'

const token = '00ff'.repeat(16)
const code = 'AP8A_wD_AP8A_wD_AP8A_wD_AP8A_wD_AP8A_wD_AP8zdssdHCrv1w'
const login = 'https://app.quovix.example/w/login/?code='
const share = 'https://app.quovix.example/web/share/?u=1&t=5&d=s1007'

beforeEach(() => {
  vi.stubGlobal('location', { origin: 'https://app.quovix.example' })
  vi.stubEnv('VITE_WEB_DOMAIN', 'quovix.example')
})

afterEach(() => {
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
})

it.each([
  ['a web login', login + code, { type: 'pc_login', data: token }],
  ['the same over http', login.replace('https', 'http') + code, { type: 'pc_login', data: token }],
  ['a login with another token', `${login}B${code.slice(1)}`, undefined],
  ['a login for another address', login.replace('app.', 'www.') + code, undefined],
  ['half a code', login + code.slice(0, 20), undefined],
  ['no base64', `${login}${code}AAA`, undefined],
  ['something shared', share, { type: 'share', data: share }],
  ['another host of the domain', share.replace('app.', ''), { type: 'share', data: share.replace('app.', '') }],
  ['a host that only ends alike', share.replace('app.', 'evil'), undefined],
  ['a host behind ours as a name', share.replace('example/', 'example@evil.example/'), undefined],
  ['another page of ours', 'https://app.quovix.example/about/privacy.html', undefined],
  ['a plain text', '/web/share/ 西湖', undefined],
  ['a broken address', 'https://', undefined],
])('reads %s', async (_, text, link) => {
  expect(await handleScannedUrl(text)).toEqual(link)
})
