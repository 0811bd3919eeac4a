/*
 * Checks the https line from end to end, then the rules by which its certificate is kept or
 * replaced. The first test opens the line beside a test server and reaches it by https and by
 * WebSocket; the second calls `certificateFor` repeatedly on one folder and compares the texts it
 * returns.
 */
import { statSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { get } from 'node:https'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { WebSocket } from 'ws'
import { day } from '../clock.ts'
import { startTestServer } from '../testing.ts'
import { certificateFor, openSecureLine } from './secureLine.ts'

async function makeFolder() {
  const folder = await mkdtemp(join(tmpdir(), 'quovix-line-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  return folder
}

it('answers by https what it answers by http, the chat too, with a certificate that fits the address', async () => {
  const { server, signIn } = await startTestServer()
  const folder = await makeFolder()
  const secure = await openSecureLine(server.http.server, { folder, port: 0, addresses: ['127.0.0.1'] })
  // No address can be missing from an empty list, so this returns the certificate that the line
  // has just stored. It is self-signed, so the clients have to be given it as their authority.
  const ca = certificateFor(folder, [])
  const host = `127.0.0.1:${(secure.address() as AddressInfo).port}`

  const { cookie } = await signIn('100000301')
  const answer = await new Promise<string>((resolve, reject) => {
    get(`https://${host}/usr/center/`, { ca, headers: { cookie } }, (reply) => {
      reply.setEncoding('utf8').once('data', resolve)
    }).on('error', reject)
  })
  expect(JSON.parse(answer)).toMatchObject({ ret: '90', data: { username: '100000301' } })

  const token = /Token=([^;]+)/.exec(cookie)?.[1]
  const chat = new WebSocket(`wss://${host}/ws/chat/100000301/?Token=${token}`, { ca })
  await new Promise((resolve, reject) => chat.on('open', resolve).on('error', reject))
  chat.close()
})

it('keeps a certificate, which other users of the computer cannot read, until an address is missing or it expires', async () => {
  const folder = await makeFolder()
  const first = certificateFor(folder, ['192.168.1.23', '10.0.0.5'])
  expect(statSync(join(folder, 'certificate.pem')).mode & 0o777).toBe(0o600)
  // One address of the two is covered by the kept certificate, so no new one is made.
  expect(certificateFor(folder, ['10.0.0.5'])).toBe(first)
  const second = certificateFor(folder, ['192.168.1.24'])
  expect(second).not.toBe(first)
  // It lasts 390 days but is replaced in its last 30, so day 380 already brings a new one.
  expect(certificateFor(folder, ['192.168.1.24'], Date.now() + 380 * day)).not.toBe(second)
})
