import { toString as drawCode } from 'qrcode'
import { Markup } from '../pages/html.ts'

/** A QR code as SVG, which fills its container. */
export const drawQrCode = async (text: string): Promise<Markup> =>
  new Markup(await drawCode(text, { type: 'svg', errorCorrectionLevel: 'L' }))
