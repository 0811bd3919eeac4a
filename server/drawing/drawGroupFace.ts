import sharp from 'sharp'

const size = 240
const gap = 6

/**
 * The avatar of a group: those of its members side by side, up to four in two columns, more in three. A row that is not full is the first.
 */
export async function drawGroupFace(faces: Buffer[]): Promise<Buffer> {
  const columns = faces.length > 4 ? 3 : faces.length > 1 ? 2 : 1
  const rows = Math.ceil(faces.length / columns)
  const side = Math.floor((size - gap) / columns) - gap
  const step = side + gap
  const top = Math.round((size + gap - rows * step) / 2)
  const inFirstRow = faces.length - (rows - 1) * columns
  const places = faces.map((_, index) => {
    const isFirstRow = index < inFirstRow
    const place = isFirstRow ? index : (index - inFirstRow) % columns
    const row = isFirstRow ? 0 : 1 + Math.floor((index - inFirstRow) / columns)
    const inRow = isFirstRow ? inFirstRow : columns
    return { left: Math.round((size + gap - inRow * step) / 2) + place * step, top: top + row * step }
  })
  const cut = await Promise.all(faces.map((face) => sharp(face).resize(side, side).toBuffer()))
  return sharp({ create: { width: size, height: size, channels: 3, background: '#dedee2' } })
    .composite(cut.map((input, index) => ({ input, ...(places[index] as { left: number; top: number }) })))
    .jpeg({ quality: 85 })
    .toBuffer()
}
