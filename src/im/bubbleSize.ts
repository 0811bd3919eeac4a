import { ScreenMetrics } from '@/ui/ScreenMetrics'

export interface Size {
  width: number
  height: number
}

const highestBubble = 150
/** The height and width of a finger. */
const smallestSide = 44

export const scale = ({ width, height }: Size, factor: number): Size => ({
  width: width * factor,
  height: height * factor,
})

export const whole = ({ width, height }: Size): Size => ({
  width: Math.max(1, Math.floor(width)),
  height: Math.max(1, Math.floor(height)),
})

/** How large a picture is shown in a chat: it fills its box as far as its shape allows. */
export function fitBubble(size: Size): Size {
  const widestBubble = 0.45 * ScreenMetrics.screenWidth
  return whole(scale(size, Math.min(widestBubble / size.width, highestBubble / size.height)))
}

/** As it is drawn, long strips stay to be seen and hit. The picture covers its bubble. */
export const drawnBubble = ({ width, height }: Size): Size => ({
  width: Math.max(smallestSide, width),
  height: Math.max(smallestSide, height),
})

/** The size as its message tells it: `168#,@126`. */
export const bubbleSizeText = ({ width, height }: Size) => `${width}#,@${height}`

/** Whoever wrote it has a screen of his own: the shape counts, on this one. Nothing for what is no size. */
export function readBubbleSize(text: unknown): Size | undefined {
  const [width = 0, height = 0] = String(text).split('#,@').map(Number)
  const isSize = width > 0 && height > 0 && Number.isFinite(width / height)
  return isSize ? drawnBubble(fitBubble({ width, height })) : undefined
}
