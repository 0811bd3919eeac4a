import { canvasColor, colorFromRgb, colors } from '@/ui/colors'
import type { CanvasLines } from './CanvasText'
import type { PosterContent } from './posterContent'

/*
 * How a poster is laid out: the picture, and below it a white band with the words and the code. Sizes are those of a design
 * 375 wide, places within the band are counted from its upper edge.
 */
export const posterWidth = 375
export const bandHeight = 223
export const margin = 25

const textWidth = posterWidth - 2 * margin

/** The place of the author's avatar: in a row under the title or, for the poster of a user, on the edge of the picture. */
export function facePlace({ isPerson, title }: PosterContent) {
  return isPerson ? { x: posterWidth / 2, y: 0, radius: 37 } : { x: 42, y: title ? 71 : 51, radius: 17 }
}

/** The texts, each at a fixed place, however long the others are. */
export function posterTexts(content: PosterContent): CanvasLines[] {
  const { title = '', nickname = '', subtitle = '' } = content
  const [dark, plain, pale] = [colors.dark, colors.poster, colors.tertiary].map(canvasColor) as [string, string, string]
  if (!content.isPerson) {
    const face = facePlace(content)
    const row = { x: face.x + margin, width: posterWidth - 68, weight: 300 } as const
    return [
      { text: title, x: margin, y: 20, width: textWidth, size: 19, color: plain },
      { text: nickname, ...row, y: face.y - (subtitle ? 17 : 10), size: 14, color: dark },
      { text: subtitle, ...row, y: face.y + 4, size: 10, color: pale },
    ]
  }
  const centred = { x: 20, width: posterWidth - 40, weight: 300, align: 'center' } as const
  const name = { text: nickname, ...centred, y: 43, size: 18, color: dark }
  if (content.invitationCode === undefined) {
    return [name, { text: subtitle, ...centred, y: 73, size: 14, color: pale, lines: 2 }]
  }
  const right = { x: margin, width: textWidth, align: 'right' } as const
  // Narrower, because the invitation code is beside the name.
  const inner = { ...centred, x: 86, width: 203 }
  return [
    { ...name, ...inner },
    { text: subtitle.replace('，', '，\n'), ...inner, y: 78, size: 19, color: plain, lines: 2 },
    ...(content.invitationCode
      ? [
          { text: '邀请码', ...right, y: 10, size: 11, color: plain },
          { text: content.invitationCode, ...right, y: 30, size: 15, color: colorFromRgb(0xbc5d5f) },
        ]
      : []),
  ]
}
