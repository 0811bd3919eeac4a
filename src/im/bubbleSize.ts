interface Size {
  width: number
  height: number
}

/** How large a picture is shown in a chat, as its message tells it: `168#,@126`. */
export const bubbleSizeText = ({ width, height }: Size) => `${width}#,@${height}`

/** Nothing for what is no size. */
export function readBubbleSize(text: unknown): Size | undefined {
  const [width = 0, height = 0] = String(text).split('#,@').map(Number)
  return width > 0 && height > 0 ? { width: Math.floor(width), height: Math.floor(height) } : undefined
}
