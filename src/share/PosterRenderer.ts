import { filter, firstValueFrom } from 'rxjs'
import { attempt } from '@/core/attempt'
import { within } from '@/core/within'
import { loadUiImage } from '@/platform/media/imageCodec'
import { isCacheFile } from '@/storage/CacheFileEvent'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { AppImages } from '@/ui/AppImages'
import { loadFonts } from '@/ui/loadFonts'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { networkImageAddress, QVImageType } from '@/ui/visual/NetworkImageView'
import { CanvasText } from './CanvasText'
import { paintPoster } from './paintPoster'
import { posterContent } from './posterContent'
import { posterTexts } from './posterLayout'
import { type Shareable, shareLink } from './shareContent'

/** What has not come by then is left out: nobody waits longer for a poster. */
const patience = 10_000

const inTime = <Result>(step: string, run: () => Promise<Result>) => attempt(step, () => within(patience, run()))

/** One that cannot be had is left out. */
const loadPicture = (address: string) =>
  inTime('loadPicture', async () => {
    if (!address) return undefined
    const found = await firstValueFrom(ImageCacheManager.instance.fileStream(address).pipe(filter(isCacheFile)))
    return loadUiImage(found.file)
  })

/** One of the app's own: here they may be drawings, which `loadUiImage` does not know. */
const loadOwn = (address: string) =>
  inTime('loadOwn', async () => {
    const image = Object.assign(new Image(), { src: address })
    await image.decode()
    return image
  })

export const PosterRenderer = {
  /** Draws the poster of a record: its picture, whose it is, and a code that leads to it. A PNG. */
  async render(record: Shareable): Promise<File> {
    const content = posterContent(record)
    const { picture = '', photo = '', standIn } = content
    // It is looked at on phones, and printed, wherever it was made.
    const width = Math.floor(ScreenMetrics.screenWidth * Math.max(2, window.devicePixelRatio))
    const [shown, face, logo] = await Promise.all([
      loadPicture(networkImageAddress(picture, QVImageType.full, width, 1)),
      loadPicture(networkImageAddress(photo, QVImageType.head_circle_200)),
      loadOwn(AppImages.shareLogo),
      inTime('loadFonts', async () => {
        await loadFonts()
        await Promise.all(posterTexts(content).map(CanvasText.prepare))
      }),
    ])
    const canvas = document.createElement('canvas')
    paintPoster(canvas, {
      ...{ width, content, link: shareLink(record), logo },
      picture: shown ?? (standIn ? await loadOwn(standIn) : undefined),
      face,
    })
    shown?.close()
    face?.close()
    const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
    if (!file) throw new Error('No room for a poster')
    return new File([file], 'Quovix.png', { type: file.type })
  },
}
