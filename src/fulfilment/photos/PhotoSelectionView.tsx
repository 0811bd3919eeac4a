/*
 * Lets the user browse photos in groups and mark them, or delete them where `onDelete` is given,
 * and shows the resulting counts. A tap on a tile opens the preview for the photos of its group. A
 * mark set on a tile goes into the photo object, and marks from tile and preview alike are
 * followed by `bloc.keepMarks()`. The counts are a component of their own, fed by `bloc.counts`,
 * so they can stand outside the scrolling area.
 */
import { useRef } from 'react'
import { useRedraw } from '@/core/useRedraw'
import { useSubject } from '@/core/useSubject'
import { ServiceHelp } from '@/fulfilment/order/ServiceHelp'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { ImagePickTile } from '@/media/picker/ImagePickTile'
import { SquareGrid } from '@/media/picker/SquareGrid'
import type { UploadedImage } from '@/models/UploadedImage'
import { ViewModeSwitch } from '@/ui/controls/ViewModeSwitch'
import { recordKey } from '@/ui/visual/ListLayout'
import type { PhotoGroup, PhotoSelectionBloc } from './PhotoSelectionBloc'
import styles from './PhotoSelectionView.module.css'
import { columnsOf, usePhotoPlace } from './usePhotoPlace'

interface PhotoSelectionViewProps {
  bloc: PhotoSelectionBloc
  groups: readonly PhotoGroup[]
  /** With it, photos can be deleted, and not be marked. */
  onDelete?: (photo: UploadedImage) => void
}

/** Groups of photos, which may be hundreds, each group with small or large ones. */
export function PhotoSelectionView({ bloc, groups, onDelete }: PhotoSelectionViewProps) {
  const scroller = useRef<HTMLDivElement>(null)
  // The bloc is the keeper here: the hook writes the address of the top photo to `bloc.place`, so
  // the position can outlive this component.
  const { note, reveal } = usePhotoPlace(scroller, groups, bloc)
  const redraw = useRedraw()

  // No value is taken from the preview, and no state or prop changes here, so the redraw is what
  // brings the new marks to the tiles.
  const takeMarks = () => {
    bloc.keepMarks()
    redraw()
  }
  // `indexOf` compares by identity, so `photo` must be the very object in the list. While the user
  // pages through the preview, `reveal` moves the grid along, so the photo viewed last is in sight
  // on return.
  const open = (photos: readonly UploadedImage[], photo: UploadedImage) => {
    const common = { showName: true, onIndexChanged: (index: number) => reveal(photos[index] as UploadedImage) }
    const marking = {
      topBarType: 'select_pic_remark',
      bottomBarType: 'select_pic_remark',
      onSelectionChanged: takeMarks,
      onOpinionChanged: takeMarks,
    } as const
    openPicturePreview(photos, photos.indexOf(photo), onDelete ? common : { ...common, ...marking })
  }
  // Setting a property makes React draw nothing by itself. `keepMarks` gets no argument, so the
  // mark has to be on the photo before the call.
  const select = (photo: UploadedImage, selected: boolean) => {
    photo.selected = selected
    bloc.keepMarks()
  }

  // `usePhotoPlace` finds the grid of a group as the last element of the scroller's child with the
  // same index. Keep the sections in the order of `groups`, put nothing before them, and leave the
  // grid last in each.
  return (
    <div ref={scroller} className={styles.photos} onScroll={note}>
      {groups.map((group) => (
        <section key={group.title}>
          <header className={styles.header}>
            <h2>{group.title}</h2>
            <ViewModeSwitch
              value={group.viewMode}
              onChanged={(viewMode) => bloc.setViewMode(group, viewMode)}
              firstLabel="小图浏览"
              hideLabels
            />
          </header>
          <SquareGrid
            count={group.photos.length}
            columns={columnsOf(group)}
            gap={4}
            buildCell={(index) => {
              // View mode 1 asks for size 500 in one column, the other mode for size 150 in three.
              // `columnsOf` tests the same value, so change both together.
              const photo = group.photos[index] as UploadedImage
              return (
                <ImagePickTile
                  key={recordKey(photo)}
                  image={photo}
                  size={group.viewMode === 1 ? 500 : 150}
                  whole={group.viewMode === 1}
                  onTap={() => open(group.photos, photo)}
                  onDelete={onDelete}
                  onSelect={onDelete ? undefined : select}
                />
              )
            }}
          />
        </section>
      ))}
    </div>
  )
}

/** How much has been chosen, and what the photos beyond the package cost. */
export function PhotoSelectionCounts({ bloc }: { bloc: PhotoSelectionBloc }) {
  const counts = useSubject(bloc.counts, (latest) => latest)
  const { lackedCount } = counts
  // Empty texts are dropped first, so the separator appears only between two real notes. Without
  // an argument, `settlingText` names the photographer as the one to settle with.
  const notes = [counts.settlingText(), counts.sentText].filter(Boolean)
  return (
    <div className={styles.counts} role="status">
      <span>原片{counts.uneditedCount}张</span>
      <span>精修{counts.refinementCount}张</span>
      <b>已选{counts.selectedCount}</b>
      {counts.extraText && <span className={styles.extra}>{counts.extraText}</span>}
      {notes.length > 0 && <small>{notes.join('；')}</small>}
      {lackedCount > 0 && (
        <small>
          <ServiceHelp question={`原片不足精修的${lackedCount}张？`} />
        </small>
      )}
    </div>
  )
}
