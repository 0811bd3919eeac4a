import { ApiClient } from '@/net/ApiClient'
import type { JpegPicture } from '@/platform/media/encodeJpeg'
import { saveBytesToGallery } from '@/platform/media/gallery'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { shrinkPicture } from '@/platform/media/shrinkPicture'

/** What the queue needs of the phone. Tests hand in their own: the queue itself runs without a browser. */
export interface UploadTools {
  openFile(asset: AlbumAsset): Promise<Blob | undefined>
  compress(file: Blob): Promise<JpegPicture>
  save(file: File): Promise<void>
  /** The account that is signed in. */
  account(): string | undefined
}

export const phoneTools: UploadTools = {
  openFile: photoLibrary.file,
  compress: shrinkPicture,
  save: saveBytesToGallery,
  account: ApiClient.currentUsername,
}
