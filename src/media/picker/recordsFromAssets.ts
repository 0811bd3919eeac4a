import { UploadedImage } from '@/models/UploadedImage'
import type { AlbumAsset } from '@/platform/media/photoLibrary'

/** A record for each picked file. Known files keep their record, with its selection mark and its upload. */
export const recordsFromAssets = (assets: readonly AlbumAsset[], known: readonly UploadedImage[] = []) =>
  assets.map(
    (asset) =>
      known.find(({ pickedAsset }) => pickedAsset?.id === asset.id) ??
      UploadedImage.of({ pickedAsset: asset, name: asset.title }),
  )

/** The picked files of records; pictures of the server have none. */
export const assetsOf = (images: readonly UploadedImage[]) =>
  images.map(({ pickedAsset }) => pickedAsset).filter((asset) => asset !== undefined)
