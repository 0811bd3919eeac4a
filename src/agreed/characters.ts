const segmenter = new Intl.Segmenter()

/** As the user counts them: an emoji is one, whatever it is made of. */
export const charactersOf = (text: string) => Array.from(segmenter.segment(text), ({ segment }) => segment)

/** A long text is counted in pieces: as a whole, twice the length takes four times as long, and everybody waits. */
const pieceLength = 1000

/** Whether it has more characters. */
export function isLonger(text: string, longest: number): boolean {
  if (text.length <= longest) return false
  if (text.length > longest * 16) return true
  let count = 0
  for (let start = 0; start < text.length && count <= longest; ) {
    const piece = text.slice(start, start + pieceLength)
    const places = Array.from(segmenter.segment(piece), ({ index }) => index)
    // The end may have cut a character, and that one's last sign too: both come again with the next piece.
    const [end = piece.length] = start + piece.length < text.length && places.length > 2 ? places.splice(-2) : []
    count += places.length
    start += end
  }
  return count > longest
}

/** The beginning, without half an emoji at its end. */
export const beginningOf = (text: string, longest: number) =>
  charactersOf(text.slice(0, longest * 16))
    .slice(0, longest)
    .join('')
