import { navigator } from '@/core/navigator'
import type { UploadedImage } from '@/models/UploadedImage'
import { LoadedPage } from '@/ui/visual/LoadedPage'
import type { VideoSource } from './VideoPlayerView'

/**
 * The kinds of the page's bars. The second one brings a mark at the top by which a photo is chosen, or at the bottom the
 * wish for its retouching.
 */
type QVPicturePreviewPageType = 'normal' | 'select_pic_remark'

/** A picture of an order or a series, the server's path of a picture, or a clip. */
export type PreviewItem = UploadedImage | VideoSource

interface PicturePreviewOptions {
  topBarType?: QVPicturePreviewPageType
  bottomBarType?: QVPicturePreviewPageType
  /** A tap on the wish opens it for writing. */
  opinionEditable?: boolean
  opinionTitle?: string
  /** Under the position. */
  showName?: boolean
  /** A tap on a picture offers to save it, instead of closing the page. */
  downloadable?: boolean
  /** Of the normal bar. */
  showIndex?: boolean
  /** The record holds the value already. */
  onSelectionChanged?: (index: number, items: readonly PreviewItem[], value: boolean) => void
  /** So does it hold the wish. */
  onOpinionChanged?: (index: number) => void
  /** Another item is shown. */
  onIndexChanged?: (index: number) => void
}

export interface PicturePreviewPageProps extends PicturePreviewOptions {
  items: readonly PreviewItem[]
  initialIndex: number
}

const loadPage = async () => (await import('./PicturePreviewPage')).PicturePreviewPage

/**
 * Opens pictures and clips full screen. Marks and wishes are written into the records themselves. Ends when the page has
 * closed.
 */
export async function openPicturePreview(
  items: PreviewItem | readonly PreviewItem[],
  initialIndex = 0,
  options: PicturePreviewOptions = {},
): Promise<void> {
  const args: PicturePreviewPageProps = { ...options, items: [items].flat() as PreviewItem[], initialIndex }
  await navigator.pushPage(<LoadedPage load={loadPage} args={{ ...args }} />, { isTransparent: true })
}
