/*
 * Checks `detect` on the opening bytes of each format, and on heads that are cut short or
 * unfamiliar.
 */
import { expect, it } from 'vitest'
import { ImageTypeSniffer, QVImageFormat } from './ImageTypeSniffer'

// `RIFF…WEB` has eleven bytes and fails the length check of twelve, while four suffice for PNG,
// whose first byte decides.
it.each([
  ['\xff\xd8\xff\xe0', 'jpeg'],
  ['\x89PNG', 'png'],
  ['GIF89a', 'gif'],
  ['II*\0', 'tiff'],
  ['RIFF\x20\x20\0\0WEBP', 'webp'],
  ['RIFF\x20\x20\0\0WEB', 'unknow'],
  ['\0\0\0\x18ftypheic', 'heic'],
  ['\0\0\0\x1cftypmif1', 'heif'],
  ['\0\0\0\x20ftypavif', 'unknow'],
  ['\0\0\0\x18ftyphei', 'unknow'],
  ['<svg xmlns="">', 'unknow'],
  ['', 'unknow'],
] as const)('recognizes %j as %s', (head, format) => {
  const bytes = Uint8Array.from(head, (letter) => letter.charCodeAt(0))
  expect(ImageTypeSniffer.detect(bytes)).toBe(QVImageFormat[format])
})
