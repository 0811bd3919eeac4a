/*
 * Renders a poster for a work with a single picture, whose address the caller gives.
 */
import { WorksItem } from '@/models/entries/WorksItem'
import { ImageItem } from '@/models/ImageItem'
import { PosterRenderer } from '@/share/PosterRenderer'

export async function drawPoster(img_url: string) {
  await PosterRenderer.render(WorksItem.of({ type: '1', title: '五月的风', imgs: [ImageItem.of({ img_url })] }))
}
