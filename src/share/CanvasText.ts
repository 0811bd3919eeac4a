import { charactersOf } from '@/agreed/characters'

export interface CanvasLines {
  text: string
  /** The upper left corner of their box, and how wide it is. */
  x: number
  y: number
  width: number
  size: number
  color: string
  /** As in theme.css. */
  weight?: 300 | 400
  align?: 'left' | 'center' | 'right'
  /** The most lines: a longer text ends in dots. */
  lines?: number
}

const lineHeight = 1.4
const dots = '...'
/** Signs that never begin a line: they may stick out at the end of the line before. */
const closing = /^[，。！？、；：」》）,.!?;:~]$/

const fontOf = ({ size, weight = 400 }: CanvasLines) =>
  `${weight} ${size}px ${getComputedStyle(document.body).fontFamily}`

/** Draws texts on a canvas, which by itself neither wraps nor shortens them. */
export const CanvasText = {
  /** Loads the font for the text. It comes in slices: a character whose slice is missing would be drawn in another font. */
  prepare: (content: CanvasLines) => document.fonts.load(fontOf(content), content.text + dots),

  draw(pen: CanvasRenderingContext2D, content: CanvasLines) {
    const { text, x, y, width, size, color, align = 'left', lines = 1 } = content
    Object.assign(pen, { font: fontOf(content), fillStyle: color, textAlign: align, textBaseline: 'middle' })
    const start = x + { left: 0, center: width / 2, right: width }[align]
    for (const [index, line] of breakLines(pen, text, width, lines).entries()) {
      pen.fillText(line, start, y + (index + 0.5) * size * lineHeight)
    }
  },
}

function breakLines(pen: CanvasRenderingContext2D, text: string, width: number, most: number): string[] {
  const fits = (line: string) => pen.measureText(line).width <= width
  const lines: string[] = []
  let line = ''
  for (const letter of charactersOf(text)) {
    if (letter !== '\n' && (closing.test(letter) || fits(line + letter))) {
      line += letter
      continue
    }
    if (lines.length === most - 1) return [...lines, shorten(line, fits)]
    lines.push(line)
    line = letter === '\n' ? '' : letter
  }
  return [...lines, line]
}

function shorten(line: string, fits: (line: string) => boolean): string {
  const letters = charactersOf(line)
  while (letters.length > 0 && !fits(letters.join('') + dots)) letters.pop()
  return letters.join('').trimEnd() + dots
}
