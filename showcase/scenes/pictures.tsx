/*
 * Builds the scenes that show single pictures, a carousel and walls of photos. The same set from
 * `kinds` is drawn under different address functions, so loaded, loading and failed pictures can
 * be compared at equal sizes. `Stalled` gets its state by replacing a method of the shared image
 * cache, the others by the address alone. Both walls load works through a paged bloc and flatten
 * their photos into one list.
 */
import type { ComponentProps } from 'react'
import { NEVER } from 'rxjs'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import type { WorksItem } from '@/models/entries/WorksItem'
import { showToast } from '@/platform/showToast'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { TitleBar } from '@/ui/bars/TitleBar'
import { Carousel } from '@/ui/visual/Carousel'
import { JustifiedPhotoRows } from '@/ui/visual/JustifiedPhotoRows'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { DemoWorksApi } from '../DemoWorksApi'
import type { SceneGroup } from '../Scene'
import { States } from '../States'
import styles from './pictures.module.css'

const { head_circle, head_circle_100, head_circle_200, head_rectangle } = QVImageType
const { nomal, nomal_200, nomal_circle_200, camerist_top_circle } = QVImageType

/** Pictures of each kind. `find` gives the address for a name. */
const kinds = (find: (name: string) => string) => (
  <States
    of={{
      头像: (
        <>
          <NetworkImageView address={find('face-205')} imageType={head_circle} width={30} />
          <NetworkImageView address={find('face-204')} imageType={head_circle_100} width={48} />
          <NetworkImageView address={find('face-201')} imageType={head_circle_200} width={74} />
          <NetworkImageView address={find('face-202')} imageType={head_rectangle} width={74} />
        </>
      ),
      圆形: (
        <>
          <NetworkImageView address={find('circle-1')} imageType={nomal_circle_200} width={94} />
          <NetworkImageView address={find('face-203')} imageType={camerist_top_circle} width={94} />
        </>
      ),
      封面: <NetworkImageView address={find('photo-011')} width={343} height={180} />,
      照片: (
        <>
          <NetworkImageView address={find('photo-006')} imageType={nomal} width={120} height={160} />
          <NetworkImageView address={find('photo-006')} imageType={nomal} width={120} height={160} fit="contain" />
          <NetworkImageView address={find('photo-004')} imageType={nomal_200} width={70} />
        </>
      ),
    }}
  />
)

/** All pictures stay in the loading state. */
function Stalled() {
  // The assignment runs while `Stalled` renders, before React renders the pictures it returns, so
  // they already meet the replaced method. `NEVER` neither emits, completes nor fails, which
  // leaves a subscriber waiting.
  ImageCacheManager.instance.picture = () => NEVER
  return kinds((name) => name)
}

const covers = ['photo-011', 'photo-006', 'photo-004']

/**
 * `place` counts from 0 and the texts from 1: place 1 shows `photo-006` and reads 第2张照片. `count`
 * follows `covers`, so adding a name there is enough. Without `turnTime` the prop is undefined,
 * which is the manual scene.
 */
const carousel = (turnTime?: number) => (
  <div className={styles.carousel}>
    <Carousel
      count={covers.length}
      turnTime={turnTime}
      labelOf={(place) => `第${place + 1}张照片`}
      onTap={(place) => showToast(`第${place + 1}张`)}
      buildPicture={(place, onSettled) => (
        <NetworkImageView address={`files/seed/${covers[place]}.jpg`} width={343} height={193} onSettled={onSettled} />
      )}
    />
  </div>
)

/**
 * Picking the props from `JustifiedPhotoRows` keeps their types in step with that component. All
 * but `title` pass through unchanged, so a prop that is left out falls to the component itself.
 */
interface WallProps extends Pick<ComponentProps<typeof JustifiedPhotoRows>, 'imageType' | 'width' | 'threshold'> {
  title: string
}

/** All photos of a photographer's works. */
function Wall({ title, ...look }: WallProps) {
  const bloc = useOwned(() => new PagedListBloc(new DemoWorksApi(), '/usr/works_show/', { idOf: (work) => work.id }))
  // Photos of all works form one list, and a work without `imgs` adds none. With works of 3 and 2
  // photos, the last photo has index 4 and its toast says 第5张.
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey="100000202"
      buildTopBar={() => <TitleBar title={title} />}
      className={styles.wall}
      buildContent={(works: WorksItem[], scroller, mayGrow) => (
        <JustifiedPhotoRows
          photos={works.flatMap(({ imgs }) => imgs ?? [])}
          scroller={scroller}
          mayGrow={mayGrow}
          onTap={(index) => showToast(`第${index + 1}张`)}
          {...look}
        />
      )}
    />
  )
}

/**
 * The `kinds` calls run once, when the module loads, and only create elements. `Stalled` must stay
 * a component: called here as a function, it would replace the cache method at load, before any
 * scene is shown.
 */
export const group: SceneGroup = {
  title: '图片',
  scenes: [
    { name: '图片', view: kinds((name) => `files/seed/${name}.jpg`) },
    { name: '图片加载中', view: <Stalled /> },
    { name: '图片加载失败', view: kinds((name) => `files/gone/${name}.jpg`) },
    { name: '没有图片', view: kinds(() => '') },
    { name: '轮播', view: <States of={{ 手动: carousel(), 自动: carousel(3000) }} /> },
    { name: '云相册', view: <Wall title="云相册" /> },
    { name: '照片墙', view: <Wall title="照片墙" width={360} threshold={2} imageType={QVImageType.photo_wall_400} /> },
  ],
}
