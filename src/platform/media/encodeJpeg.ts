export interface JpegPicture {
  file: Blob
  width: number
  height: number
}

/** Draws a picture at a size and makes a JPEG of it. What was transparent becomes white. */
export async function encodeJpeg(
  source: CanvasImageSource,
  { width, height }: { width: number; height: number },
  quality: number,
): Promise<JpegPicture> {
  const canvas = makeCanvas(width, height)
  const pen = canvas.getContext('2d', { alpha: false }) as CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, width, height)
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(source, 0, 0, width, height)
  const file = await toBlob(canvas, quality / 100)
  // Phones count the pixels of all canvases together, and are slow to forget one.
  canvas.width = 0
  if (!file) throw new Error('The picture could not be encoded')
  return { file, width, height }
}

type Canvas = OffscreenCanvas | HTMLCanvasElement

function makeCanvas(width: number, height: number): Canvas {
  if (typeof OffscreenCanvas !== 'undefined') return new OffscreenCanvas(width, height)
  return Object.assign(document.createElement('canvas'), { width, height })
}

const toBlob = (canvas: Canvas, quality: number) =>
  'convertToBlob' in canvas
    ? canvas.convertToBlob({ type: 'image/jpeg', quality })
    : new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
