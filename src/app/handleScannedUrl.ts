import { ServerConfig } from '@/net/ServerConfig'
import { parseUrl } from '@/platform/parseUrl'

/** The content of a QR code of this app: a token to sign in a web browser, or a shared link. */
interface ScannedLink {
  type: 'pc_login' | 'share'
  data: string
}

/** Empty if the text is no web address. */
const hostOf = (text: string) => (/^https?:/i.test(text) && parseUrl(text)?.hostname) || ''

/** Whether a link belongs to the service: to the server in use, or to another address of the same domain. */
function isOwnLink(link: string): boolean {
  const [host, own] = [hostOf(link), hostOf(ServerConfig.baseUrl)]
  const domain = ServerConfig.webDomain
  const isWithin = (name: string) => name === domain || name.endsWith(`.${domain}`)
  return host !== '' && (host === own || (isWithin(host) && isWithin(own)))
}

const loginCodeOf = (link: string) => /code=([\w-]+)$/.exec(link)?.[1] ?? ''

/** Reads a scanned code. Undefined for codes of other services. */
export async function handleScannedUrl(text: string): Promise<ScannedLink | undefined> {
  if (!isOwnLink(text)) return undefined
  if (text.includes('/w/login/')) {
    const token = await readLoginToken(text)
    return token ? { type: 'pc_login', data: token } : undefined
  }
  return text.includes('/web/share/') ? { type: 'share', data: text } : undefined
}

const tokenLength = 32

/** The code holds the token, and the first bytes of a digest over link and token. */
async function readLoginToken(link: string): Promise<string | undefined> {
  const code = loginCodeOf(link)
  const bytes = bytesOf(code)
  const token = bytes.subarray(0, tokenLength)
  const check = bytes.subarray(tokenLength)
  if (check.length !== 8) return undefined
  const address = link.replace(/^https?:\/\//, '').replace(code, '')
  const checked = new Uint8Array([...new TextEncoder().encode(address), ...token])
  // Over plain http the browser has no `crypto.subtle`: then only the server checks the token.
  const digest = await globalThis.crypto.subtle?.digest('SHA-256', checked)
  if (digest && check.some((byte, place) => byte !== new Uint8Array(digest)[place])) return undefined
  return Array.from(token, (byte) => byte.toString(16).padStart(2, '0')).join('')
}

/** From URL-safe base64; none when that is broken. */
function bytesOf(code: string): Uint8Array {
  try {
    return Uint8Array.from(atob(code.replaceAll('-', '+').replaceAll('_', '/')), (letter) => letter.charCodeAt(0))
  } catch {
    return new Uint8Array()
  }
}
