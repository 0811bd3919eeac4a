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

/** In milliseconds. Parts that have not loaded by then are left out of the poster. */
const patience = 10_000

const inTime = <Result>(step: string, run: () => Promise<Result>) => attempt(step, () => within(patience, run()))

/** Undefined if the picture cannot be loaded: it is left out. */
const loadPicture = (address: string) =>
  inTime('loadPicture', async () => {
    if (!address) return undefined
    const found = await firstValueFrom(ImageCacheManager.instance.fileStream(address).pipe(filter(isCacheFile)))
    return loadUiImage(found.file)
  })

/** Loads a picture of the app itself. The build may inline it as an SVG, which `loadUiImage` cannot decode. */
const loadOwn = (address: string) =>
  inTime('loadOwn', async () => {
    const image = Object.assign(new Image(), { src: address })
    await image.decode()
    return image
  })

export const PosterRenderer = {
  /** Draws the poster of a record: its picture, its author, and a QR code with its link. Resolves to a PNG. */
  async render(record: Shareable): Promise<File> {
    const content = posterContent(record)
    const { picture = '', photo = '', standIn } = content
    // At least twice the screen's width: the poster is viewed on phones and printed, even if it was made on a coarser screen.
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
    if (!file) throw new Error('The canvas could not be encoded')
    return new File([file], 'Quovix.png', { type: file.type })
  },
}
