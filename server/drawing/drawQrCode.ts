import { toString as drawCode } from 'qrcode'
import { Markup } from '../pages/html.ts'

/** An SVG as large as its place. */
export const drawQrCode = async (text: string): Promise<Markup> =>
  new Markup(await drawCode(text, { type: 'svg', errorCorrectionLevel: 'L' }))
