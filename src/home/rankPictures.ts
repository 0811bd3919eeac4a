import type { CameristSummary } from '@/models/entries/CameristSummary'

/** A picture of a ranking row, in px of the design. */
interface RankPicture {
  address: string | undefined
  width: number
  height: number
}

const most = 3
const [lowest, highest] = [60, 120]

/** Random heights for the pictures. Neighbours differ clearly. */
function heights(count: number): number[] {
  const drawn: number[] = []
  for (let before = 80; drawn.length < count; before = drawn.at(-1) as number) {
    const height = lowest + Math.floor(Math.random() * 50)
    drawn.push(apart(height, before))
  }
  return drawn
}

function apart(height: number, before: number): number {
  const lower = before - height
  if (Math.abs(lower) >= 20) return height
  if (lower <= 0) return before + (lower > -5 ? 20 : 10)
  const hasMoreRoomAbove = highest - before > before - lowest
  if (hasMoreRoomAbove) return before + 20 > highest ? before - 20 : before + 20
  return before - 20 < lowest ? before + 20 : before - 20
}

const drawn = new WeakMap<CameristSummary, RankPicture[]>()

/** Up to three random works of a photographer. Cached, because a follow or a scroll must not shuffle the row. */
export function rankPictures(camerist: CameristSummary): RankPicture[] {
  const known = drawn.get(camerist)
  if (known) return known
  const rest = [...(camerist.imgs ?? [])]
  const chosen = Array.from(
    { length: Math.min(most, rest.length) },
    () => rest.splice(Math.floor(Math.random() * rest.length), 1)[0],
  )
  const sizes = heights(chosen.length)
  const pictures = chosen.map((image, place) => ({
    address: image?.img_url,
    width: place % 2 === 0 ? 96 : 110,
    height: sizes[place] as number,
  }))
  drawn.set(camerist, pictures)
  return pictures
}
