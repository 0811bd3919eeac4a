/*
 * Lets the user choose files from the library, the camera or the phone's album, and returns them
 * through `onPicked`. The store holds the open album and the selection holds the chosen assets;
 * the page passes both to the grid, the import and the previews, so all of them work on the same
 * state. The page draws from what these two publish, and its own state is only whether loading has
 * failed.
 */
import { DownFill } from 'antd-mobile-icons'
import { useCallback, useEffect, useState } from 'react'
import { attempt } from '@/core/attempt'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator, PageRouteType } from '@/core/navigator'
import { useSubject } from '@/core/useSubject'
import { takeShot } from '@/media/capture/takeShot'
import type { AlbumAsset, AlbumName } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { DropdownPanel, type SelectedIndexController, useSelectedIndex } from '@/ui/visual/DropdownTabBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { AlbumGrid } from './AlbumGrid'
import { AlbumList, heightOfList } from './AlbumList'
import { AlbumStore } from './AlbumStore'
import styles from './PhotoPickerPage.module.css'
import { PickerBottomBar } from './PickerBottomBar'
import { limitsOf, type PickerOptions, PickerTexts } from './PickerOptions'
import { PickerPreviewPage, type PickerPreviewPageProps } from './PickerPreviewPage'
import { PickerSelection } from './PickerSelection'
import { showLimitDialog } from './showLimitDialog'
import { usePhoneAlbum } from './usePhoneAlbum'

interface PhotoPickerPageProps {
  /** How many files can be selected. */
  limit: number
  options: PickerOptions
  /** Closes the picker. */
  onPicked: (assets: readonly AlbumAsset[]) => void
}

const preview = (props: PickerPreviewPageProps) =>
  navigator.pushPage(<PickerPreviewPage {...props} />, { transition: PageRouteType.downToUp })

export function PhotoPickerPage({ limit, options, onPicked }: PhotoPickerPageProps) {
  // Any value of `withholds` makes the store private, so photos that it takes are withheld from
  // other pickers.
  const albums = useOwned(() => new AlbumStore(limitsOf(options), options.withholds !== undefined))
  // Created once, from the first `limit` and `options.picked`; later props do not reach it.
  const [selection] = useState(() => new PickerSelection(limit, options.picked))
  const [hasFailed, setFailed] = useState(false)
  const album = useSubject(albums, (open) => open)
  const chosen = useSubject(selection, (assets) => assets)
  const phone = usePhoneAlbum({ albums, selection })
  const panel = useSelectedIndex()

  // Serves the first load and the retry button. The failure shows only while there is no album:
  // once one is open, it stays on the screen.
  const load = useCallback(() => {
    setFailed(false)
    albums.show().catch(() => setFailed(true))
  }, [albums])
  useEffect(load, [load])
  // The earlier choice can exceed the limit, for example 5 pictures where 4 are allowed now.
  useEffect(() => {
    if (options.picked && options.picked.length > limit) showLimitDialog(limit)
  }, [options, limit])

  const { isImporting } = phone
  // Kept stable because it goes down to each memoized tile as `onOpen`.
  const previewAlbum = useCallback(
    (first: AlbumAsset) => {
      // Reads the ref at the moment of the tap, for an import may start or end after this callback
      // was made.
      const pick = (assets: readonly AlbumAsset[]) =>
        isImporting.current ? showToast('照片正在导入，请稍候') : onPicked(assets)
      preview({ albums, selection, first, onPicked: pick })
    },
    [albums, selection, isImporting, onPicked],
  )
  /** Photos that are unchecked in the preview leave the selection when it closes. */
  const previewSelection = async () => {
    // The preview works on a copy, so a photo that is unchecked there keeps its place in the real
    // selection until the preview closes.
    const kept = new PickerSelection(limit, chosen)
    await preview({ albums, selection: kept, assets: chosen, first: chosen[0] as AlbumAsset, onPicked })
    // With a, b and c chosen and b unchecked, only b has number 0 in the copy and is deselected.
    // Photos that joined the selection meanwhile are not in `chosen`, so they stay.
    selection.deselect(...chosen.filter((asset) => kept.numberOf(asset) === 0))
  }
  const shoot = async () => {
    const shot = await takeShot()
    if (!shot) return
    // Comes before the album is read again, so that a private photo is already noted in the
    // store's limits by then.
    await attempt('takeShot', () => albums.take(shot))
    // With a full selection the photo stays in the library, unselected, and the user sees the
    // limit.
    if (!selection.select(shot)) showLimitDialog(limit)
    // Switches to the recent album even if another one was open. A failure here leaves the old
    // view, and the photo keeps its place in the selection.
    await albums.show('Recent').catch(() => {})
  }
  /** During an import, only a part of the selected files would be returned. */
  const isReady = chosen.length > 0 && (selection.isFull || !phone.progress)

  return (
    <PageScaffold
      bar={
        <CommonAppBar
          flat
          leading={
            <button type="button" className={styles.cancel} onClick={() => navigator.pop()}>
              取消
            </button>
          }
          title={<AlbumTitle name={album?.current.name ?? (hasFailed ? undefined : 'Recent')} panel={panel} />}
          actions={
            <PillButton
              size={14}
              color={isReady ? colors.main : colors.pale}
              className={styles.confirm}
              onTap={isReady ? () => onPicked(chosen) : undefined}
            >
              {PickerTexts.confirmLabel(chosen.length)}
            </PillButton>
          }
        />
      }
      bottom={<PickerBottomBar count={chosen.length} progress={phone.progress} onPreview={previewSelection} />}
    >
      {phone.chooser}
      {album ? (
        <>
          <AlbumGrid
            {...{ album, albums, selection }}
            onCamera={albums.limits.kind === 'video' ? undefined : shoot}
            onPhoneAlbum={phone.open}
            onPreview={previewAlbum}
          />
          <DropdownPanel
            controller={panel}
            entries={[
              {
                height: heightOfList(album.albums),
                content: (
                  <AlbumList
                    albums={album.albums}
                    limits={albums.limits}
                    onChoose={({ name }) => {
                      // The panel closes at once, without waiting for the album. If that cannot be
                      // read, the former one stays open.
                      panel.hide()
                      albums.show(name).catch(() => {})
                    }}
                  />
                ),
              },
            ]}
          />
        </>
      ) : hasFailed ? (
        <button type="button" className={styles.status} onClick={load}>
          相册打不开，点击重试
        </button>
      ) : (
        <div className={styles.status}>
          <SmallSpinner />
          加载中...
        </div>
      )}
    </PageScaffold>
  )
}

/**
 * Follows the panel's own state, so the arrow and `aria-expanded` are also right when choosing an
 * album closes the panel. Index 0 is the panel's only entry.
 */
function AlbumTitle({ name, panel }: { name?: AlbumName; panel: SelectedIndexController }) {
  const isShown = useSubject(panel.states, (state) => state.isShown)
  return (
    <button
      type="button"
      data-small
      className={styles.title}
      aria-expanded={isShown}
      onClick={() => (isShown ? panel.hide() : panel.show(0))}
    >
      <span>{PickerTexts.albumDisplayName(name)}</span>
      <DownFill className={styles.arrow} />
    </button>
  )
}
