import { attempt } from '@/core/attempt'
import { navigator, PageRouteType } from '@/core/navigator'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { LoadedPage } from '@/ui/visual/LoadedPage'
import type { PickerOptions } from './PickerOptions'

export const loadPicker = async () => (await import('./PhotoPickerPage')).PhotoPickerPage

/**
 * Lets the person choose pictures or clips, at most so many. The result has the order of choosing; none when he has left
 * without.
 */
export async function pickImages(limit: number, options: PickerOptions = {}): Promise<AlbumAsset[] | undefined> {
  const opener = navigator.top?.settings
  let picked: AlbumAsset[] | undefined
  const onPicked = (assets: readonly AlbumAsset[]) => {
    picked = [...assets]
    // With the preview, if it was confirmed there.
    navigator.popUntil((page) => page === opener)
  }
  await navigator.pushPage(<LoadedPage load={loadPicker} args={{ limit, options, onPicked }} />, {
    transition: PageRouteType.downToUp,
  })
  if (options.withholds === 'chosen' && picked) await attempt('pickImages', () => photoLibrary.withhold(picked ?? []))
  return picked
}
