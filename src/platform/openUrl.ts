import { parseUrl } from './parseUrl'

/** Allowed schemes. Addresses also come from other users' texts: anything else, such as `javascript:`, is not opened. */
const schemes = new Set(['http:', 'https:', 'tel:', 'itms-apps:'])

/** The app's number in the App Store. */
export const appStoreId: string = import.meta.env.VITE_STORE_ID ?? '1500000000'

/** Opens an address in the browser, or in the app it belongs to. False if it may not be opened. */
export function openUrl(address: string): boolean {
  const url = parseUrl(address, document.baseURI)
  if (!url || !schemes.has(url.protocol)) return false
  if (url.protocol.startsWith('http')) window.open(url, '_blank', 'noopener')
  else window.location.assign(url)
  return true
}

/** Dials digits only: with * and #, a number could be a control code for the phone. */
export function callPhone(number: string) {
  const digits = number.replace(/(?!^\+)\D/g, '')
  if (digits) openUrl(`tel:${digits}`)
}

export function openAppStoreReview() {
  openUrl(`itms-apps://apps.apple.com/app/id${appStoreId}?action=write-review`)
}
