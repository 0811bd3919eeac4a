import { createHash, randomBytes } from 'node:crypto'
import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import { minute } from '../clock.ts'
import { drawQrCode } from '../drawing/drawQrCode.ts'
import type { LocalServer } from '../LocalServer.ts'
import { originOf } from '../pages/originOf.ts'
import { webLoginPage } from '../pages/webLoginPage.ts'
import { ShortLived } from '../people/shortLived.ts'

/** A browser shows a QR code. The user who scans it with the app is signed in there. */
export function webLoginArea(server: LocalServer) {
  /** By token. `nickname` is set once a user has scanned the code. */
  const logins = new ShortLived<{ nickname?: string }>(server, 3 * minute)

  server.http.get('/w/login/', async (request, reply) => {
    const token = randomBytes(32)
    logins.put(token.toString('hex'), {})
    const link = loginLink(`${originOf(request)}/w/login/?code=`, token)
    reply.type('text/html; charset=utf-8').header('Cache-Control', 'no-store')
    return webLoginPage(await drawQrCode(link), token.toString('hex')).text
  })

  server.on('GET', '/w/login/state/', 'guest', (call) => {
    const login = logins.get(call.text('token'))
    if (!login) throw new Refusal(Answer.gone, '二维码已过期')
    return login.nickname === undefined ? undefined : login
  })

  server.on('POST', '/web/pc_scan/', 'user', (call) => {
    const token = call.text('token')
    const login = logins.get(token)
    if (!login || login.nickname !== undefined) {
      throw new Refusal(Answer.gone, '二维码已过期，请刷新网页后重试')
    }
    logins.put(token, { nickname: call.me.nickname })
  })
}

/** The link ends with a checksum over address and token, by which the app recognizes our codes. */
function loginLink(address: string, token: Buffer): string {
  const check = createHash('sha256')
    .update(address.replace(/^https?:\/\//, ''))
    .update(token)
    .digest()
  return address + Buffer.concat([token, check.subarray(0, 8)]).toString('base64url')
}
