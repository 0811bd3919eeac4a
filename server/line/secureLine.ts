import { X509Certificate } from 'node:crypto'
import { once } from 'node:events'
import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import type { Server } from 'node:http'
import { createServer } from 'node:https'
import { networkInterfaces } from 'node:os'
import { join } from 'node:path'
import { day } from '../clock.ts'
import { makeCertificate } from './makeCertificate.ts'

/** Phones refuse certificates that live for longer than some 13 months. */
const life = 390 * day

/** By which other devices reach this computer. Home networks mostly have the first kind. */
export const networkAddresses = () =>
  Object.values(networkInterfaces())
    .flatMap((all) => all ?? [])
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => address)
    .sort((one, other) => Number(other.startsWith('192.168.')) - Number(one.startsWith('192.168.')))

/** Key and certificate of this folder. They stay as long as they can: phones ask about each new one. */
export function certificateFor(folder: string, addresses: readonly string[], now = Date.now()): string {
  const file = join(folder, 'certificate.pem')
  try {
    const kept = readFileSync(file, 'utf8')
    const certificate = new X509Certificate(kept)
    const isAlive = now < Date.parse(certificate.validTo) - 30 * day
    if (isAlive && addresses.every((address) => certificate.checkIP(address))) return kept
  } catch {
    // There is none, or none that can be read.
  }
  const hosts = ['localhost', '127.0.0.1', ...addresses]
  const made = makeCertificate({ hosts, from: new Date(now - day), until: new Date(now + life) })
  rmSync(file, { force: true })
  writeFileSync(file, made, { mode: 0o600 })
  return made
}

interface SecureLine {
  /** Holds the certificate. */
  folder: string
  port: number
  addresses: readonly string[]
}

/**
 * The same server by https as well: browsers give a page that comes from another device by http no camera, no microphone and
 * no storage. It closes with the other.
 */
export async function openSecureLine(http: Server, { folder, port, addresses }: SecureLine) {
  const pem = certificateFor(folder, addresses)
  const secure = createServer({ key: pem, cert: pem })
  for (const event of ['request', 'upgrade']) secure.on(event, (...all) => http.emit(event, ...all))
  secure.listen(port, '0.0.0.0')
  await once(secure, 'listening')
  http.once('close', () => {
    secure.close()
    secure.closeAllConnections()
  })
  return secure
}
