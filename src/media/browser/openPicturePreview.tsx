import { navigator } from '@/core/navigator'
import type { UploadedImage } from '@/models/UploadedImage'
import { LoadedPage } from '@/ui/visual/LoadedPage'
import type { VideoSource } from './VideoPlayerView'

/**
 * The kinds of the page's bars. `select_pic_remark` adds a checkbox at the top to select the photo, and at the bottom the
 * customer's note for its retouching.
 */
type QVPicturePreviewPageType = 'normal' | 'select_pic_remark'

/** A picture of an order or a series, the server's path of a picture, or a clip. */
export type PreviewItem = UploadedImage | VideoSource

interface PicturePreviewOptions {
  topBarType?: QVPicturePreviewPageType
  bottomBarType?: QVPicturePreviewPageType
  /** A tap on the note opens it for editing. */
  opinionEditable?: boolean
  opinionTitle?: string
  /** Shows the name of the photo below its position. */
  showName?: boolean
  /** A tap on a picture offers to save it, instead of closing the page. */
  downloadable?: boolean
  /** Shows the position in a `normal` top bar; the other kind always has it. */
  showIndex?: boolean
  /** The picture already holds the new mark when this is called. */
  onSelectionChanged?: (index: number, items: readonly PreviewItem[], value: boolean) => void
  /** The picture already holds the new note when this is called. */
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
 * Opens pictures and clips full screen. Marks and notes are written into the caller's records. Resolves when the page has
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
