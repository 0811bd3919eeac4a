/** An EXIF segment with nothing but the orientation. */
const exif = (turn: number) => {
  const segment = new DataView(new ArrayBuffer(36))
  const header = '\xff\xe1\0\x22Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01'
  for (const [index, letter] of [...header].entries()) segment.setUint8(index, letter.charCodeAt(0))
  segment.setUint16(header.length, turn)
  return segment
}

/** A JPEG whose pixels are to be turned before they are shown: 1 to 8 as in EXIF. */
const withTurn = (jpeg: Blob, turn: number) => new Blob([jpeg.slice(0, 2), exif(turn), jpeg.slice(2)])

/**
 * For tests: a photo as cameras write it, blue with a red top left corner before it is turned. The name is appended to the
 * picture, so that two photos never have the same bytes, like real ones.
 */
export async function makeTestPhoto(name: string, { width = 60, height = 40, turn = 1, type = 'image/jpeg' } = {}) {
  const canvas = new OffscreenCanvas(width, height)
  const pen = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  if (type === 'image/jpeg') {
    pen.fillStyle = 'blue'
    pen.fillRect(0, 0, width, height)
  }
  pen.fillStyle = 'red'
  pen.fillRect(0, 0, width / 4, height / 4)
  const plain = await canvas.convertToBlob({ type, quality: 0.9 })
  return new File([turn === 1 ? plain : withTurn(plain, turn), name], name, { type, lastModified: 1 })
}
