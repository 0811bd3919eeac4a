import { X509Certificate } from 'node:crypto'
import { once } from 'node:events'
import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import type { Server } from 'node:http'
import { createServer } from 'node:https'
import { networkInterfaces } from 'node:os'
import { join } from 'node:path'
import { day } from '../clock.ts'
import { boundConnections } from './boundConnections.ts'
import { makeCertificate } from './makeCertificate.ts'

/** Phones refuse certificates that are valid for more than some 13 months. */
const life = 390 * day

/** Addresses by which other devices reach this computer. Those of home networks, mostly 192.168, come first. */
export const networkAddresses = () =>
  Object.values(networkInterfaces())
    .flatMap((all) => all ?? [])
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => address)
    .sort((one, other) => Number(other.startsWith('192.168.')) - Number(one.startsWith('192.168.')))

/** Key and certificate of this folder. They are kept as long as possible, because phones warn of each new one. */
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
 * Serves the same over https, too: over plain http, browsers deny a page from another device the camera, the microphone and storage. It
 * closes with the http server.
 */
export async function openSecureLine(http: Server, { folder, port, addresses }: SecureLine) {
  const pem = certificateFor(folder, addresses)
  const secure = createServer({ key: pem, cert: pem })
  boundConnections(secure)
  for (const event of ['request', 'upgrade']) secure.on(event, (...all) => http.emit(event, ...all))
  secure.listen(port, '0.0.0.0')
  await once(secure, 'listening')
  http.once('close', () => {
    secure.close()
    secure.closeAllConnections()
  })
  return secure
}
