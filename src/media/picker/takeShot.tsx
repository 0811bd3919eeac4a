import { navigator, PageRouteType } from '@/core/navigator'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { LoadedPage } from '@/ui/visual/AppPageRoute'

const loadCamera = async () => (await import('@/media/capture/CameraPage')).CameraPage

/** Opens the camera. The shot is in the library already; none when the person has left without one. */
export const takeShot = () =>
  navigator.pushPage(<LoadedPage load={loadCamera} args={{}} />, {
    transition: PageRouteType.downToUp,
  }) as Promise<AlbumAsset | undefined>
