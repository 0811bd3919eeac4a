/*
 * Pages through photos and clips one at a time, taken either from a list the caller gives or from
 * the open album, which is loaded further as the user moves on. The shown asset is the state, and
 * its index is worked out anew at each render, so the pager, the title and the strip follow one
 * value. The checkbox writes to the selection that the picker's pages share, and the confirm
 * button hands over that whole selection, not just the shown picture.
 */
import { type SyntheticEvent, useEffect, useState } from 'react'
import { useSubject } from '@/core/useSubject'
import { VideoPlayerView } from '@/media/browser/VideoPlayerView'
import { ZoomableImage } from '@/media/browser/ZoomableImage'
import { ZoomablePager } from '@/media/browser/ZoomablePager'
import { useThumbnail } from '@/media/useThumbnail'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { CheckboxRow } from '@/ui/controls/RoundCheckBox'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { type PickerScope, PickerTexts } from './PickerOptions'
import styles from './PickerPreviewPage.module.css'
import { PreviewStrip } from './PreviewStrip'

export interface PickerPreviewPageProps extends PickerScope {
  /** Pages through these; through the open album when left out. */
  assets?: readonly AlbumAsset[]
  /** The one shown first. */
  first: AlbumAsset
  /** Closes the whole picker. */
  onPicked: (assets: readonly AlbumAsset[]) => void
}

/** How many pictures after the shown one are loaded in advance. */
const ahead = 5

/** Shows pictures one at a time, with a checkbox to select them. */
export function PickerPreviewPage({ albums, selection, assets, first, onPicked }: PickerPreviewPageProps) {
  const album = useSubject(albums, (open) => open)
  // This subscription also redraws the checkbox and the strip: their `numberOf` calls read the
  // selection without subscribing to it.
  const chosen = useSubject(selection, (all) => all)
  const [shown, setShown] = useState(first)
  const pages = assets ?? album?.assets ?? []
  // Found by its id, as photos that are still being imported shift the others.
  const index = Math.max(
    0,
    pages.findIndex(({ id }) => id === shown.id),
  )
  useEffect(() => {
    // At index 0 this is `loadUpTo(5)`, and it runs again with each move. A failed load leaves the
    // pages loaded so far usable.
    if (!assets) albums.loadUpTo(index + ahead).catch(() => {})
  }, [albums, assets, index])

  const show = (place: number) => {
    // A tapped picture of the strip may not be among the loaded pages. Its place is then -1,
    // `asset` is undefined, and the shown one stays.
    const asset = pages[place]
    if (asset) setShown(asset)
  }
  const toggle = (isChosen: boolean) => (isChosen ? selection.select(shown) : selection.deselect(shown))
  // Counts the whole album, not just its loaded part, so the title can read 1/5000 while few pages
  // exist.
  const total = assets?.length ?? album?.current.count ?? 0

  return (
    <PageScaffold
      className={styles.page}
      bar={
        <CommonAppBar
          flat
          title={`${index + 1}/${total}`}
          actions={
            <button
              type="button"
              className={styles.confirm}
              disabled={chosen.length === 0}
              onClick={() => onPicked(chosen)}
            >
              {PickerTexts.confirmLabel(chosen.length)}
            </button>
          }
        />
      }
      bottom={
        <div className={styles.bottom}>
          <CheckboxRow title="选择" value={selection.numberOf(shown) > 0} onChanged={toggle} />
        </div>
      }
    >
      <ZoomablePager
        index={index}
        count={pages.length}
        onIndexChange={show}
        buildPage={(place) => <PreviewPhotoView asset={pages[place] as AlbumAsset} isShown={place === index} />}
      />
      <PreviewStrip
        assets={assets ?? chosen}
        shown={shown}
        isChosen={(asset) => selection.numberOf(asset) > 0}
        onTap={(asset) => show(pages.findIndex(({ id }) => id === asset.id))}
      />
    </PageScaffold>
  )
}

/** Shows the thumbnail until the large photo is decoded. */
function PreviewPhotoView({ asset, isShown }: { asset: AlbumAsset; isShown: boolean }) {
  const thumbnail = useThumbnail(asset)
  const [isSharp, setSharp] = useState(false)
  // Must stay below the hooks, which React needs in the same order at each render.
  if (asset.kind === 'video') return <VideoPlayerView source={asset} isShown={isShown} />
  const waitForPicture = async ({ target }: SyntheticEvent) => {
    // A loaded image may still need decoding, and dropping the thumbnail before that could show a
    // gap. A failed decode drops it too.
    await (target as HTMLImageElement).decode().catch(() => {})
    setSharp(true)
  }
  return (
    <div
      className={styles.photo}
      style={{ backgroundImage: thumbnail && !isSharp ? `url(${thumbnail})` : undefined }}
      onLoadCapture={waitForPicture}
    >
      <ZoomableImage picture={asset} alt={asset.title} />
    </div>
  )
}
