import { ApiClient } from '@/net/ApiClient'
import { compressImage, type JpegPicture } from '@/platform/media/imageCodec'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { saveAlbum } from './saveAlbum'

/** What the queue needs of the phone. Tests hand in their own: the queue itself runs without a browser. */
export interface UploadTools {
  openFile(asset: AlbumAsset): Promise<Blob | undefined>
  compress(file: Blob): Promise<JpegPicture>
  /** Puts what was downloaded into the app's own album. */
  keep(file: File): Promise<AlbumAsset>
  saveAlbum: typeof saveAlbum
  /** The account that is signed in. */
  account(): string | undefined
}

export const phoneTools: UploadTools = {
  openFile: photoLibrary.file,
  compress: compressImage,
  keep: (file) => photoLibrary.add(file, 'Quovix'),
  saveAlbum,
  account: ApiClient.currentUsername,
}
