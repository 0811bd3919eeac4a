/*
 * Shows pictures and clips full screen, and lets the user mark photos and write notes on them.
 * `viewOf` sorts an item into picture or clip, both to draw its page and to decide what a tap
 * does. Marks and notes are written straight into the caller's `UploadedImage` records and not
 * into React state, so `redraw` has to follow each write. Turns, marks and notes are also told to
 * the caller through optional callbacks.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { useRedraw } from '@/core/useRedraw'
import { downloadImage } from '@/media/upload/downloadImage'
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { serverBaseUrl } from '@/net/ServerConfig'
import { AppImages } from '@/ui/AppImages'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import type { PicturePreviewPageProps, PreviewItem } from './openPicturePreview'
import styles from './PicturePreviewPage.module.css'
import { showRemarkEditDialog } from './RemarkEditDialog'
import type { ViewedPicture } from './useViewedPicture'
import { VideoPlayerView, type VideoSource } from './VideoPlayerView'
import { ZoomableImage } from './ZoomableImage'
import { ZoomablePager } from './ZoomablePager'

/** Where an item's picture or clip comes from, and which of the two views shows it. */
function viewOf(item: PreviewItem): { picture: ViewedPicture } | { video: VideoSource } {
  if (item instanceof VideoInfo) return { video: item }
  // The first source that is not null or undefined wins: a record with both a picked asset and an
  // `img_url` shows the asset.
  const source = item instanceof UploadedImage ? (item.pickedAsset ?? item.localFile ?? item.img_url ?? '') : item
  // Text tells nothing about its kind and is taken for a picture, so a clip on the server has to
  // come as a `VideoInfo`.
  if (typeof source === 'string') return { picture: serverBaseUrl(source) }
  // A file of type `video/mp4` is a clip, while one without a type counts as a picture. A library
  // asset tells by its `kind`.
  const isVideo = source instanceof Blob ? source.type.startsWith('video/') : source.kind === 'video'
  return isVideo ? { video: source } : { picture: source }
}

/** Pictures and clips full screen, with bars to select photos and to write notes for their retouching. */
export function PicturePreviewPage(props: PicturePreviewPageProps) {
  const { items, initialIndex, topBarType, bottomBarType, downloadable, onSelectionChanged } = props
  const [index, setIndex] = useState(initialIndex)
  const [isDragged, setIsDragged] = useState(false)
  const redraw = useRedraw()
  // Undefined when the index lies outside the list, as with an empty one; the handlers below allow
  // for that.
  const item = items[index]
  const image = item instanceof UploadedImage ? item : undefined

  const tap = () => {
    // Clips use taps for their own play button, so a tap on one must not close the page.
    if (item === undefined || 'video' in viewOf(item)) return
    // With `downloadable` a tap no longer closes the page: it offers the download for a record,
    // and does nothing for other pictures.
    if (!downloadable) navigator.pop()
    else if (image) ActionSheet.showOptions([{ title: '下载' }], () => downloadImage(image))
  }
  const select = () => {
    // A photo never marked before may have `selected` undefined, which the negation turns into
    // true.
    const value = !image?.selected
    if (image) image.selected = value
    onSelectionChanged?.(index, items, value)
    redraw()
  }
  // Called when the dialog saves, with the `image` and `index` of the render in which it was
  // opened, so the note reaches the photo it was written for.
  const write = (requirement: string) => {
    if (image) image.requirement = requirement
    props.onOpinionChanged?.(index)
    redraw()
  }
  const turn = (next: number) => {
    setIndex(next)
    props.onIndexChanged?.(next)
  }

  // React would write a false `data-dragged` as the text "false", and the attribute would still be
  // present. Undefined leaves it out.
  return (
    <div className={styles.page} data-dragged={isDragged || undefined}>
      <ZoomablePager
        index={index}
        count={items.length}
        onIndexChange={turn}
        buildPage={(place) => <PreviewView item={items[place] as PreviewItem} isShown={place === index} />}
        onTap={tap}
        onDragAway={() => navigator.popSwiped()}
        onDrag={setIsDragged}
      />
      <header className={styles.top}>
        <button type="button" data-small className={styles.back} aria-label="返回" onClick={() => navigator.pop()}>
          <img src={AppImages.backWhite} alt="" />
        </button>
        <div className={styles.position}>
          {(topBarType === 'select_pic_remark' || props.showIndex !== false) && (
            <span>{`${index + 1}/${items.length}`}</span>
          )}
          {props.showName && <span>{image?.name}</span>}
        </div>
        {topBarType === 'select_pic_remark' && (
          <button
            type="button"
            aria-pressed={image?.selected ?? false}
            aria-label="选择"
            data-small
            className={styles.mark}
            onClick={select}
          >
            <img src={image?.selected ? AppImages.radioSelect : AppImages.radioUnselected} alt="" />
          </button>
        )}
      </header>
      {bottomBarType === 'select_pic_remark' && <OpinionPanel {...props} image={image} onSave={write} />}
    </div>
  )
}

/**
 * Neighbouring pages are drawn too, so a clip needs `isShown` to pause once its page has been
 * turned away.
 */
function PreviewView({ item, isShown }: { item: PreviewItem; isShown: boolean }) {
  const view = viewOf(item)
  if ('video' in view) return <VideoPlayerView source={view.video} isShown={isShown} />
  return <ZoomableImage picture={view.picture} alt={item instanceof UploadedImage ? item.name : undefined} />
}

interface OpinionPanelProps extends Pick<PicturePreviewPageProps, 'opinionEditable' | 'opinionTitle'> {
  image: UploadedImage | undefined
  onSave: (text: string) => void
}

/**
 * The record goes along to the dialog as the key under which an unsaved draft is kept. The heading
 * changes to 修改 only if a note exists and may be edited; a read-only panel keeps its title.
 */
function OpinionPanel(props: OpinionPanelProps) {
  const { image, onSave, opinionEditable = true, opinionTitle = '填写精修意见：' } = props
  const text = image?.requirement ?? ''
  return (
    <button
      type="button"
      className={styles.opinion}
      disabled={!opinionEditable}
      onClick={() => showRemarkEditDialog(text, onSave, image)}
    >
      <span className={styles.heading}>{opinionEditable && text ? '修改精修意见：' : opinionTitle}</span>
      <span className={styles.text}>{text}</span>
    </button>
  )
}
