/*
 * Follows two login tokens through the web login: one is scanned, first signed out and then signed
 * in, the other is left until it expires.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { minute } from '../clock.ts'
import { startTestServer } from '../testing.ts'

it('signs in the browser that shows the code, once and for three minutes', async () => {
  const { server, visitor } = await startTestServer()
  const newToken = async () => {
    const page = await (await visitor.fetch('/w/login/')).text()
    return /data-token="([0-9a-f]{64})"/.exec(page)?.[1] ?? ''
  }
  const state = (token: string) => visitor.get('/w/login/state/', { token })
  const scan = async (token: string) => (await visitor.post('/web/pc_scan/', { token })).ret

  const [token, late] = [await newToken(), await newToken()]
  // A scan while signed out is refused without using up the token, so the same one still works
  // after the login below.
  expect(await scan(token)).toBe(Answer.signedOut)
  expect(await state(token)).toEqual({ ret: '90' })
  await visitor.login('100000201')
  expect(await scan(token)).toBe('90')
  expect((await state(token)).data).toEqual({ nickname: '林见鹿' })
  expect(await scan(token)).toBe(Answer.gone)

  server.clock.advance(3 * minute)
  // Exactly three minutes already count as too late, for the scan and for the waiting browser.
  expect(await scan(late)).toBe(Answer.gone)
  expect((await state(late)).ret).toBe(Answer.gone)
})
