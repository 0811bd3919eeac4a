import { navigator, PageRouteType } from '@/core/navigator'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { LoadedPage } from '@/ui/visual/LoadedPage'

export const loadCamera = async () => (await import('./CameraPage')).CameraPage

/**
 * Opens the camera. Returns the photo, which is in the library already, or undefined if the user has kept none. `confirmText`:
 * the label of the button that keeps the photo.
 */
export const takeShot = (confirmText?: string) =>
  navigator.pushPage(<LoadedPage load={loadCamera} args={{ confirmText }} />, {
    transition: PageRouteType.downToUp,
  }) as Promise<AlbumAsset | undefined>
