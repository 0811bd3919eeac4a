/** An EXIF segment that holds nothing but how the picture is turned. */
const exif = (turn: number) =>
  new Uint8Array(
    [0xff, 0xe1, 0, 34, ...[...'Exif\0\0MM\0*'].map((letter) => letter.charCodeAt(0))].concat([
      0,
      0,
      0,
      8,
      0,
      1,
      0x01,
      0x12,
      0,
      3,
      0,
      0,
      0,
      1,
      0,
      turn,
      0,
      0,
      0,
      0,
      0,
      0,
    ]),
  )

/** For tests: a photo as cameras write it, blue with a red top left corner before it is turned. */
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
  const parts = turn === 1 ? [plain] : [plain.slice(0, 2), exif(turn), plain.slice(2)]
  return new File(parts, name, { type, lastModified: 1 })
}
