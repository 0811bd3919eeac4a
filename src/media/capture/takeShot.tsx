import { navigator, PageRouteType } from '@/core/navigator'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { LoadedPage } from '@/ui/visual/LoadedPage'

export const loadCamera = async () => (await import('./CameraPage')).CameraPage

/**
 * Opens the camera. The shot is in the library already; none when the person has left without one. `confirmText` stands on
 * the button that keeps it.
 */
export const takeShot = (confirmText?: string) =>
  navigator.pushPage(<LoadedPage load={loadCamera} args={{ confirmText }} />, {
    transition: PageRouteType.downToUp,
  }) as Promise<AlbumAsset | undefined>
