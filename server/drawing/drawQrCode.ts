import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import { Markup } from '../pages/html.ts'

const wasmFile = () => readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm'))

let isPrepared = false

/** An SVG as large as its place. */
export async function drawQrCode(text: string): Promise<Markup> {
  // Left to itself, the library fetches this file from the internet.
  if (!isPrepared) prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasmFile()).buffer } })
  isPrepared = true
  const { svg } = await writeBarcode(text, { format: 'QRCode' })
  return new Markup(svg.slice(svg.indexOf('<svg')).replace(/width="(\d+)" height="\d+"/, 'viewBox="0 0 $1 $1"'))
}
