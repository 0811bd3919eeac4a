/*
 * Shows the photos about a series as justified rows in an endlessly paged list. The component owns
 * the bloc, `RefreshListPage` drives the loading by series and photographer, and each tap is
 * passed up with the photos and the index tapped. Only the text for an empty wall depends on who
 * is looking.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import type { UploadedImage } from '@/models/UploadedImage'
import { JustifiedPhotoRows } from '@/ui/visual/JustifiedPhotoRows'
import { QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { CenterApi } from './CenterApi'
import type { SeriesListProps } from './SeriesEvaluationList'
import styles from './SeriesPhotoWall.module.css'

interface SeriesPhotoWallProps extends SeriesListProps {
  /**
   * The index refers to the `pictures` passed along with it.
   */
  onImageTap: (pictures: UploadedImage[], index: number) => void
}

/** The pictures of all works and evaluations about a series. */
export function SeriesPhotoWall({ spu_id, username, scroller, onImageTap }: SeriesPhotoWallProps) {
  // Photos are identified by their address.
  const bloc = useOwned(
    () => new PagedListBloc(new CenterApi(), '/works/series_wall/', { idOf: (photo: UploadedImage) => photo.img_url }),
  )
  // Without the check for undefined, a missing `username` would equal that of a missing current
  // user, and the wall would be called the viewer's own.
  const isOwn = username !== undefined && username === AppGlobals.currentUser?.username
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={{ spu_id, username }}
      scroller={scroller}
      className={styles.wall}
      emptyText={`${isOwn ? '您' : '他'}的照片墙空空如也~`}
      buildContent={(photos: UploadedImage[], _, mayGrow) => (
        <JustifiedPhotoRows
          photos={photos}
          scroller={scroller}
          mayGrow={mayGrow}
          onTap={(index) => onImageTap(photos, index)}
          imageType={QVImageType.photo_wall_400}
          width={360}
          threshold={2}
        />
      )}
    />
  )
}
