/*
 * Encodes two silent recordings at the same time and checks that each caller gets its own result
 * back.
 */
import { expect, it } from 'vitest'
import { voiceCodec } from './voiceCodec'

/** Silence as a WAV file. */
function silence(seconds: number): Blob {
  const rate = 16_000
  // One byte per sample and one channel, so this counts samples and bytes alike: 10 seconds give
  // 160,000.
  const length = seconds * rate
  const head = new DataView(new ArrayBuffer(44))
  const write = (offset: number, text: string) => {
    for (const [place, letter] of [...text].entries()) head.setUint8(offset + place, letter.charCodeAt(0))
  }
  write(0, 'RIFF')
  // The size leaves out the 8 bytes up to its own end: 44 - 8 = 36.
  head.setUint32(4, 36 + length, true)
  write(8, 'WAVEfmt ')
  head.setUint32(16, 16, true)
  head.setUint16(20, 1, true)
  head.setUint16(22, 1, true)
  head.setUint32(24, rate, true)
  head.setUint32(28, rate, true)
  head.setUint16(32, 1, true)
  head.setUint16(34, 8, true)
  write(36, 'data')
  head.setUint32(40, length, true)
  // Unsigned 8-bit samples rest at 128, not at 0.
  return new Blob([head, new Uint8Array(length).fill(128)])
}

it('does not mix up two recordings that wait for the encoder to load', async () => {
  const [long, short] = await Promise.all([voiceCodec.toAac(silence(10)), voiceCodec.toAac(silence(1))])
  // A missing `long` makes the limit 0, so a failed encoding cannot pass.
  expect(short?.size).toBeLessThan((long?.size ?? 0) / 2)
})
