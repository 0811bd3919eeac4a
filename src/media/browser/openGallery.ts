import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { ChatMessage } from '@/models/ChatMessage'
import type { ImageItem } from '@/models/ImageItem'
import type { AlbumAsset } from '@/platform/media/photoLibrary'

/** A picture of an entry, or its address on the server; one of a chat; one of the library. */
export type GalleryPicture = ImageItem | string | ChatMessage | AlbumAsset

export interface GalleryArguments {
  /** The one shown first. */
  index: number
  gallery: readonly GalleryPicture[]
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/galleryBrowserPage': GalleryArguments
  }
}

/** Opens pictures full screen. Resolves when the viewer has closed. */
export async function openGallery(gallery: readonly GalleryPicture[], index = 0): Promise<void> {
  await navigator.push(RouteTable.galleryBrowserPage, { index, gallery })
}
