let segmenter: Intl.Segmenter | undefined

/** The segmenter is created at first use: that takes a slow phone 70 ms, which would delay the start. */
const segmentsOf = (text: string) => {
  segmenter ??= new Intl.Segmenter()
  return segmenter.segment(text)
}

/** As the user counts them: an emoji is one, whatever it is made of. */
export const charactersOf = (text: string) => Array.from(segmentsOf(text), ({ segment }) => segment)

/** A long text is counted in pieces: as a whole it takes quadratic time, and would block the event loop. */
const pieceLength = 1000

/** Whether a text has more than `longest` characters. */
export function isLonger(text: string, longest: number): boolean {
  if (text.length <= longest) return false
  if (text.length > longest * 16) return true
  let count = 0
  for (let start = 0; start < text.length && count <= longest; ) {
    const piece = text.slice(start, start + pieceLength)
    const places = Array.from(segmentsOf(piece), ({ index }) => index)
    // The cut may split a character, and even one half of an emoji from the other. So the last two are counted with the next piece.
    const [end = piece.length] = start + piece.length < text.length && places.length > 2 ? places.splice(-2) : []
    count += places.length
    start += end
  }
  return count > longest
}

/** The first `longest` characters, without half an emoji at the end. */
export const beginningOf = (text: string, longest: number) =>
  charactersOf(text.slice(0, longest * 16))
    .slice(0, longest)
    .join('')
