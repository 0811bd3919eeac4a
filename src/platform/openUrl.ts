import { parseUrl } from './parseUrl'

/** Addresses come from texts of others too: whatever else stands there, such as `javascript:`, is not opened. */
const schemes = new Set(['http:', 'https:', 'tel:', 'itms-apps:'])

/** The app's number in the App Store. */
export const appStoreId: string = import.meta.env.VITE_STORE_ID ?? '1500000000'

/** Hands an address to the browser or to the app it belongs to. False: it is none that may be opened. */
export function openUrl(address: string): boolean {
  const url = parseUrl(address, document.baseURI)
  if (!url || !schemes.has(url.protocol)) return false
  if (url.protocol.startsWith('http')) window.open(url, '_blank', 'noopener')
  else window.location.assign(url)
  return true
}

/** Only digits are dialled: signs like * and # would be orders to the phone. */
export function callPhone(number: string) {
  const digits = number.replace(/(?!^\+)\D/g, '')
  if (digits) openUrl(`tel:${digits}`)
}

export function openAppStoreReview() {
  openUrl(`itms-apps://apps.apple.com/app/id${appStoreId}?action=write-review`)
}
