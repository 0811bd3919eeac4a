import { ApiClient } from '@/net/ApiClient'
import { saveBytesToGallery } from '@/platform/media/gallery'
import { compressImage, type JpegPicture } from '@/platform/media/imageCodec'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'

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
  compress: compressImage,
  save: saveBytesToGallery,
  account: ApiClient.currentUsername,
}
