import { ScreenMetrics } from '@/ui/ScreenMetrics'

export interface Size {
  width: number
  height: number
}

const highestBubble = 150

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

/** The size as its message tells it: `168#,@126`. */
export const bubbleSizeText = ({ width, height }: Size) => `${width}#,@${height}`

/** Nothing for what is no size. */
export function readBubbleSize(text: unknown): Size | undefined {
  const [width = 0, height = 0] = String(text).split('#,@').map(Number)
  return width > 0 && height > 0 ? whole({ width, height }) : undefined
}
