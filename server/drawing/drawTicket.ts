/*
 * Builds a coupon from three layers: a photo cropped to the size, a gradient that hides its left
 * part, and white words stored as path outlines. The name is looked up and the SVG text built at
 * once, but the photo is processed only when the returned function is called.
 */
import sharp from 'sharp'
import { plateFile } from './plateFile.ts'
import { ticketWords } from './ticketWords.ts'

interface Ticket {
  word: keyof typeof ticketWords
  plate: string
  /** The gradient from the left edge, which fades into the photo. */
  colors: [string, string]
}

const tickets: Record<string, Ticket> = {
  'ticket-1': { word: '新人礼券', plate: 'sea-dusk', colors: ['#54487f', '#8d7fbd'] },
  'ticket-2': { word: '老友礼券', plate: 'redwood', colors: ['#a8552f', '#e0a35c'] },
}

/** A coupon: its name, and a photo that it fades into. Undefined for other names. */
export function drawTicket(name: string, size: { width: number; height: number }): (() => Promise<Buffer>) | undefined {
  const ticket = tickets[name]
  if (!ticket) return undefined
  const { word, plate, colors } = ticket
  const [left, right] = colors
  const { width, height } = size
  const stop = (offset: number, color: string, opacity: number) =>
    `<stop offset="${offset}" stop-color="${color}" stop-opacity="${opacity}"/>`
  // Coordinates are for a canvas of 1356 × 232 and scale with the size: at 678 × 116 everything is
  // halved. The gradient is opaque up to 45% of the width, behind the words, and gone at 80%.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 1356 232">
  <linearGradient id="fade">${stop(0, left, 1)}${stop(0.45, right, 1)}${stop(0.8, right, 0)}</linearGradient>
  <rect width="1356" height="232" fill="url(#fade)"/>
  <g fill="#fff">
    <path transform="translate(72 68)" opacity=".75" d="${ticketWords.QUOVIX}"/>
    <path transform="translate(68 174)" d="${ticketWords[word]}"/>
  </g>
  <path d="M620 24v184" stroke="#fff" stroke-opacity=".6" stroke-width="3" stroke-dasharray="2 12" stroke-linecap="round"/></svg>`
  return () =>
    sharp(plateFile(`${plate}.jpg`))
      .resize({ width, height, fit: 'cover' })
      .composite([{ input: Buffer.from(svg) }])
      .jpeg({ quality: 88 })
      .toBuffer()
}
