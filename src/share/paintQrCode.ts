import { create } from 'qrcode'
import { canvasColor, colors } from '@/ui/colors'

/** In pixels of the canvas. */
interface CodePlace {
  right: number
  bottom: number
  /** The approximate size: each square takes whole pixels, or cameras would see a blur. */
  side: number
}

/** Draws a QR code. Fails when the text is too long for one. */
export function paintQrCode(pen: CanvasRenderingContext2D, text: string, { right, bottom, side }: CodePlace) {
  const { modules } = create(text, { errorCorrectionLevel: 'L' })
  const count = modules.size
  const square = Math.max(1, Math.round(side / count))
  const [left, top] = [Math.round(right) - count * square, Math.round(bottom) - count * square]
  pen.save()
  pen.resetTransform()
  pen.fillStyle = canvasColor(colors.poster)
  for (const [place, isDark] of modules.data.entries()) {
    if (isDark) pen.fillRect(left + (place % count) * square, top + Math.floor(place / count) * square, square, square)
  }
  pen.restore()
}
