import { generateKeyPairSync, randomBytes, sign } from 'node:crypto'
import { isIP } from 'node:net'

type Part = Buffer | readonly number[]

/** The length of an element, up to 64 KB. Chromium, unlike Node, accepts only the shortest form. */
function sizeOf({ length }: Buffer): number[] {
  if (length < 0x80) return [length]
  return length < 0x100 ? [0x81, length] : [0x82, length >> 8, length & 0xff]
}

/** One element of a certificate (DER): its kind, its length and its content. */
function element(kind: number, ...parts: Part[]): Buffer {
  const body = Buffer.concat(parts.map((part) => Buffer.from(part)))
  return Buffer.concat([Buffer.from([kind, ...sizeOf(body)]), body])
}

const list = (...parts: Part[]) => element(0x30, ...parts)
const set = (...parts: Part[]) => element(0x31, ...parts)
const bytes = (...parts: Part[]) => element(0x04, ...parts)
const bits = (part: Part) => element(0x03, [0], part)
const text = (value: string) => element(0x0c, Buffer.from(value))
const time = (at: Date) => element(0x17, Buffer.from(`${at.toISOString().replace(/\D/g, '').slice(2, 14)}Z`))
/** An object identifier (OID). */
const term = (code: string) => element(0x06, Buffer.from(code, 'hex'))

const signedBySha256 = list(term('2a8648ce3d040302'))
const commonName = term('550403')
const otherNames = term('551d11')
const allowedUse = term('551d25')
const servers = term('2b06010505070301')

const nameOf = (host: string) =>
  isIP(host) ? element(0x87, host.split('.').map(Number)) : element(0x82, Buffer.from(host))

interface Validity {
  /** Names and IPv4 addresses by which the server is called. */
  hosts: readonly string[]
  from: Date
  until: Date
}

/** A private key and its self-signed certificate, as PEM. It is valid for these hosts only. */
export function makeCertificate({ hosts, from, until }: Validity): string {
  const { publicKey, privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const owner = list(set(list(commonName, text('Quovix'))))
  const content = list(
    // Version 3, the first with alternative names.
    element(0xa0, [0x02, 1, 2]),
    element(0x02, [1], randomBytes(15)),
    signedBySha256,
    owner,
    list(time(from), time(until)),
    owner,
    publicKey.export({ type: 'spki', format: 'der' }),
    element(0xa3, list(list(otherNames, bytes(list(...hosts.map(nameOf)))), list(allowedUse, bytes(list(servers))))),
  )
  const certificate = list(content, signedBySha256, bits(sign('sha256', content, privateKey)))
  const lines = certificate.toString('base64').replace(/.{64}/g, '$&\n').trimEnd()
  return `${privateKey.export({ type: 'pkcs8', format: 'pem' })}-----BEGIN CERTIFICATE-----\n${lines}\n-----END CERTIFICATE-----\n`
}
