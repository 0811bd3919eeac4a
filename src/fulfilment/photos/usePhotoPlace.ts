import { type RefObject, useLayoutEffect, useState } from 'react'
import type { UploadedImage } from '@/models/UploadedImage'
import type { PhotoGroup } from './PhotoSelectionBloc'

export const columnsOf = ({ viewMode }: PhotoGroup) => (viewMode === 1 ? 1 : 3)

/**
 * Keeps the scroll position among hundreds of photos: the one at the top stays there when the groups get a new layout, and after a restart.
 * The scroller holds a section for each group, with a sticky header and the grid below it.
 */
export function usePhotoPlace(
  scroller: RefObject<HTMLElement | null>,
  groups: readonly PhotoGroup[],
  keeper: { place: string | undefined },
) {
  /** The visible area: from below the header of a group to the lower edge. */
  const sight = () => {
    const box = (scroller.current as HTMLElement).getBoundingClientRect()
    return { top: box.top + (scroller.current?.querySelector('header')?.offsetHeight ?? 0), bottom: box.bottom }
  }

  const grids = () =>
    groups.map((group, index) => {
      const grid = scroller.current?.children[index]?.lastElementChild as HTMLElement
      const box = grid.getBoundingClientRect()
      const columns = columnsOf(group)
      return { group, box, columns, rowHeight: box.height / Math.ceil(group.photos.length / columns) }
    })

  const find = (address: string | undefined) => {
    for (const { group, box, columns, rowHeight } of grids()) {
      const index = group.photos.findIndex(({ img_url }) => img_url === address)
      if (index >= 0) return { top: box.top + Math.floor(index / columns) * rowHeight, height: rowHeight }
    }
  }

  const scrollTo = (top: number) => scroller.current?.scrollBy({ top: top - sight().top, behavior: 'instant' })

  // Grids have no height before they have been measured.
  const [isMeasured, setMeasured] = useState(false)
  useLayoutEffect(() => setMeasured(true), [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new layout moves photos
  useLayoutEffect(() => {
    const photo = isMeasured && keeper.place && find(keeper.place)
    if (photo) scrollTo(photo.top)
  }, [groups, isMeasured])

  return {
    /** Call it at each scroll event. */
    note() {
      const { top } = sight()
      const first = grids().find(({ box }) => box.bottom > top + 1)
      const row = first && Math.max(0, Math.round((top - first.box.top) / first.rowHeight))
      const isAtStart = scroller.current?.scrollTop === 0
      keeper.place = isAtStart || !first ? undefined : first.group.photos[(row ?? 0) * first.columns]?.img_url
    },

    /** Scrolls to a photo that is not fully visible. */
    reveal({ img_url }: UploadedImage) {
      const photo = find(img_url)
      const { top, bottom } = sight()
      if (photo && (photo.top < top || photo.top + photo.height > bottom)) scrollTo(photo.top)
    },
  }
}
