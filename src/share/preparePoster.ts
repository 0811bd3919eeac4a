import { encodeRawImage } from '@/platform/media/imageCodec'
import type { Shareable } from './shareContent'

export interface PreparedPoster {
  file: File
  /** A smaller copy. It is made in advance, because the phone's share dialog opens only right after a tap. */
  forWechat: File
}

export async function preparePoster(record: Shareable): Promise<PreparedPoster> {
  const { PosterRenderer } = await import('./PosterRenderer')
  const file = await PosterRenderer.render(record)
  const copy = await encodeRawImage({ image: file, quality: 50 })
  return { file, forWechat: new File([copy], 'Quovix.jpg', { type: copy.type }) }
}
