import { ScreenMetrics } from '@/ui/ScreenMetrics'

export interface Size {
  width: number
  height: number
}

const highestBubble = 150
/** The smallest side that a finger can hit. */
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

/** The size as drawn: long strips stay large enough to see and to tap. The picture covers its bubble, and is cropped. */
export const drawnBubble = ({ width, height }: Size): Size => ({
  width: Math.max(smallestSide, width),
  height: Math.max(smallestSide, height),
})

/** The size as it is written in the message: `168#,@126`. */
export const bubbleSizeText = ({ width, height }: Size) => `${width}#,@${height}`

/**
 * Reads the size from a message. It was made for the sender's screen, so only the shape counts here. Undefined for an invalid
 * size.
 */
export function readBubbleSize(text: unknown): Size | undefined {
  const [width = 0, height = 0] = String(text).split('#,@').map(Number)
  const isSize = width > 0 && height > 0 && Number.isFinite(width / height)
  return isSize ? drawnBubble(fitBubble({ width, height })) : undefined
}
