import { CanvasText } from './CanvasText'
import { paintQrCode } from './paintQrCode'
import type { PosterContent } from './posterContent'
import { bandHeight, facePlace, margin, posterTexts, posterWidth } from './posterLayout'

type Picture = ImageBitmap | HTMLImageElement

interface PosterParts {
  /** In pixels. */
  width: number
  content: PosterContent
  link: string
  picture?: Picture
  face?: Picture
  logo?: Picture
}

/** Phones limit the size of a canvas: a taller picture is cut at this multiple of its width. */
const tallest = 3
/** The space above an avatar that has no picture behind it. */
const emptyHead = 137
const codeSide = 60

/** Draws all parts in their places. The canvas takes the size that they need. */
export function paintPoster(canvas: HTMLCanvasElement, { width, content, link, picture, face, logo }: PosterParts) {
  const scale = width / posterWidth
  const whole = picture ? (posterWidth * picture.height) / picture.width : content.isPerson ? emptyHead : 0
  const top = Math.min(whole, tallest * posterWidth)
  const height = top + bandHeight
  Object.assign(canvas, { width, height: Math.floor(height * scale) })
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('The canvas has no 2D context')

  pen.imageSmoothingQuality = 'high'
  pen.scale(scale, scale)
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, posterWidth, height)
  if (picture) pen.drawImage(picture, 0, 0, posterWidth, whole)
  pen.fillStyle = 'white'
  // Also covers the rest of a picture that is cut.
  pen.fillRect(0, top, posterWidth, bandHeight)
  const [right, bottom] = [posterWidth - margin, height - margin].map((edge) => edge * scale) as [number, number]
  paintQrCode(pen, link, { right, bottom, side: codeSide * scale })

  pen.translate(0, top)
  if (content.isPerson) fillCircle(pen, { ...facePlace(content), radius: 39 })
  for (const text of posterTexts(content)) CanvasText.draw(pen, text)
  if (logo) pen.drawImage(logo, margin, bandHeight - 60, 154, 35)
  if (face) drawFace(pen, face, facePlace(content))
}

interface Circle {
  x: number
  y: number
  radius: number
}

function fillCircle(pen: CanvasRenderingContext2D, { x, y, radius }: Circle) {
  pen.beginPath()
  pen.arc(x, y, radius, 0, 2 * Math.PI)
  pen.fill()
}

/** Draws the middle of a picture that is not square. */
function drawFace(pen: CanvasRenderingContext2D, face: Picture, { x, y, radius }: Circle) {
  const scale = (2 * radius) / Math.min(face.width, face.height)
  const [width, height] = [face.width * scale, face.height * scale]
  pen.beginPath()
  pen.arc(x, y, radius, 0, 2 * Math.PI)
  pen.clip()
  pen.drawImage(face, x - width / 2, y - height / 2, width, height)
}
