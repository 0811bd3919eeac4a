/** A photo's size as the server tells it: numbers, or texts of them. */
export interface SizedPhoto {
  width?: string | number
  height?: string | number
}

interface PhotoTile<Photo> {
  photo: Photo
  /** Its place in the whole list. */
  index: number
  width: number
}

export interface PhotoRow<Photo> {
  height: number
  /** No further photo would fit into it. */
  isFull: boolean
  tiles: PhotoTile<Photo>[]
}

export const photoGap = 5

/** Width by height. One of unknown size counts as a square. */
function ratioOf({ width, height }: SizedPhoto): number {
  const ratio = Number((Number(width) / Number(height)).toFixed(2))
  return ratio > 0 && ratio < Number.POSITIVE_INFINITY ? ratio : 1
}

/**
 * Photos in rows that fill a width, all of a row equally high. A row is full as soon as the ratios of its photos come to more
 * than the threshold. The last one may not be: its photos get the height of a usual row.
 */
export function photoRows<Photo extends SizedPhoto>(
  photos: readonly Photo[],
  { width, threshold }: { width: number; threshold: number },
): PhotoRow<Photo>[] {
  const rows: PhotoRow<Photo>[] = []
  let open: { photo: Photo; index: number; ratio: number }[] = []
  let sum = 0
  const close = (count: number, ratios: number, isFull = true) => {
    const height = (width - (count + 1) * photoGap) / ratios
    rows.push({ height, isFull, tiles: open.map(({ ratio, ...tile }) => ({ ...tile, width: height * ratio })) })
    open = []
    sum = 0
  }
  for (const [index, photo] of photos.entries()) {
    const ratio = ratioOf(photo)
    open.push({ photo, index, ratio })
    sum += ratio
    if (sum > threshold) close(open.length, sum)
  }
  if (open.length > 0) close(Math.max(open.length, 3), threshold, false)
  return rows
}
