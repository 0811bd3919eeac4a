import { attempt } from '@/core/attempt'
import { navigator, PageRouteType } from '@/core/navigator'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { LoadedPage } from '@/ui/visual/LoadedPage'
import type { PickerOptions } from './PickerOptions'

export const loadPicker = async () => (await import('./PhotoPickerPage')).PhotoPickerPage

/**
 * Lets the user select at most `limit` pictures or clips. Returns them in the order of selection, or undefined if the user
 * cancels.
 */
export async function pickImages(limit: number, options: PickerOptions = {}): Promise<AlbumAsset[] | undefined> {
  const opener = navigator.top?.settings
  let picked: AlbumAsset[] | undefined
  const onPicked = (assets: readonly AlbumAsset[]) => {
    picked = [...assets]
    // Also closes the preview, if the user has confirmed there.
    navigator.popUntil((page) => page === opener)
  }
  await navigator.pushPage(<LoadedPage load={loadPicker} args={{ limit, options, onPicked }} />, {
    transition: PageRouteType.downToUp,
  })
  if (options.withholds === 'chosen' && picked) await attempt('pickImages', () => photoLibrary.withhold(picked ?? []))
  return picked
}
