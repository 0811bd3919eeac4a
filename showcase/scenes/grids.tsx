/*
 * Shows the grids for photos in the stages of choosing, sending, recommending and having delivered
 * them. The components here keep the chosen items in their own state and hand the grids a setter,
 * or no setter where the items must stay as they are. Those that let the user pick also call
 * fillDemoLibrary in their first render, before the grid renders. The sending scene reports
 * progress through the shared UploadImageTaskManager instead of through props.
 */
import { useState } from 'react'
import { type PhotoUploadSection, UploadMediaPickerGrid } from '@/camerist/UploadMediaPickerGrid'
import { PhotoGroupSection } from '@/fulfilment/photos/PhotoGroupSection'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { TitleBar } from '@/ui/bars/TitleBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { demoAsset, fillDemoLibrary } from '../fillDemoLibrary'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

/**
 * The places count from 0, so picked(4) takes the demo assets 0 to 3, and picked(0) would give an
 * empty list.
 */
const picked = (count: number) =>
  recordsFromAssets(Array.from({ length: count }, (_, place) => demoAsset(place, 'image')))
/**
 * The address already holds one zero before the number, so the numbers need two digits: 12 becomes
 * photo-012.jpg.
 */
const delivered = [12, 17, 23, 28, 31, 36, 41].map((photo) =>
  UploadedImage.of({ img_url: `files/seed/photo-0${photo}.jpg`, name: `精修${photo}.jpg` }),
)
/**
 * The sizes of a video are strings here, unlike the numbers that a picture gets.
 */
const clip = VideoInfo.of({ vcr_url: 'files/seed/clip-3331.webm', width: '720', height: '480' })

interface FormProps {
  /**
   * Read for the initial state alone. A later change of this prop does not reach a form that is
   * already mounted.
   */
  first: UploadedImage[]
  maxCount?: number
  /**
   * Leaves out onChanged, so the grid has no way to hand back a changed list.
   */
  isFixed?: boolean
}

function Form({ first, maxCount = 9, isFixed = false }: FormProps) {
  // A state initialiser runs once per mount and before the children render, which an effect would
  // not do.
  useState(() => fillDemoLibrary(300))
  const [images, setImages] = useState(first)
  return (
    <div style={{ width: '100%' }}>
      <AddImageGridView images={images} maxCount={maxCount} onChanged={isFixed ? undefined : setImages} />
    </div>
  )
}

/** A photographer delivers an order: while choosing the photos, or when half of them are sent. */
function Delivery({ isSending = false }) {
  useState(() => fillDemoLibrary(300))
  // When sending, the 120 photos fill the section exactly to its limit of 120. Otherwise 7 leave
  // room to add more.
  const [photos, setPhotos] = useState(() => picked(isSending ? 120 : 7))
  // One clip already meets the limit of 1 in the video section.
  const [clips, setClips] = useState(() => recordsFromAssets([demoAsset(4)]))
  // Skips three photos and takes the fourth, the first one after the 3 that are counted as
  // uploaded below. It is announced as 60 percent sent. The image is the same object that the grid
  // receives in its items, and with fewer than four photos nothing would be announced.
  useState(() => {
    const [image] = photos.slice(3)
    if (isSending && image) UploadImageTaskManager.instance.sending.next({ image, share: 0.6 })
  })
  // Pairs each section with the setter of its own list. The order matters, because the uploaded
  // counts below are looked up by position: 3 for the photos and 0 for the clips.
  const sections: [PhotoUploadSection, typeof setPhotos][] = [
    [{ type: 'image', title: '请选择要发送的精修片', addText: '添加精修', limit: 120, items: photos }, setPhotos],
    [
      { type: 'video', title: '请选择要发送的视频花絮(30秒以内)', addText: '添加花絮', limit: 1, items: clips },
      setClips,
    ],
  ]
  // While sending, the grids get a count and no onChanged. While choosing it is the other way
  // round.
  return (
    <PageScaffold bar={<TitleBar title="发送精修" />} scrolls>
      {sections.map(([section, setItems], place) => (
        <UploadMediaPickerGrid
          key={section.title}
          section={section}
          onChanged={isSending ? undefined : setItems}
          uploadedCount={isSending ? [3, 0][place] : undefined}
        />
      ))}
    </PageScaffold>
  )
}

function Recommendation() {
  useState(() => fillDemoLibrary(300))
  // Held in state without a setter, so the same 40 records stay in use across renders instead of
  // being made anew.
  const [items] = useState(() => picked(40))
  // The const assertion keeps the type as the literal 'image'. Without it the type would widen to
  // string and no longer fit the section that the grid expects.
  const section = { type: 'image', title: '请帮客人选择6张摄影师推荐', addText: '', limit: 40, items } as const
  return (
    <PageScaffold bar={<TitleBar title="原片" />} scrolls>
      <UploadMediaPickerGrid section={section} onSelected={() => {}} uploadedCount={0} />
    </PageScaffold>
  )
}

/**
 * The deletion filters into a new array, so the list at the top of the module stays whole and the
 * next mount starts with all seven photos again.
 */
function Delivered({ singleColumn = false }) {
  const [photos, setPhotos] = useState(delivered)
  // Photos are compared by identity, so a deletion removes that very object, even if another had
  // the same address. The clips get no onDelete.
  return (
    <PageScaffold bar={<TitleBar title="已上传精修" />} scrolls>
      <PhotoGroupSection
        title="静态图片"
        items={photos}
        singleColumn={singleColumn}
        onTitleTap={() => {}}
        onPhotoTap={() => {}}
        onDelete={(photo) => setPhotos(photos.filter((other) => other !== photo))}
      />
      <PhotoGroupSection title="视频花絮" items={[clip]} onPhotoTap={() => {}} />
    </PageScaffold>
  )
}

/**
 * The full form has 3 records with a maxCount of 3, while the others use the default of 9. The
 * read-only one starts from delivered images instead of picked records.
 */
export const group: SceneGroup = {
  title: '照片格',
  scenes: [
    {
      name: 'AddImageGridView',
      view: (
        <States
          of={{
            还没有: <Form first={[]} />,
            四张: <Form first={picked(4)} />,
            已满: <Form first={picked(3)} maxCount={3} />,
            只读: <Form first={delivered.slice(0, 3)} isFixed />,
          }}
        />
      ),
    },
    { name: '发送精修', view: <Delivery /> },
    { name: '正在发送', view: <Delivery isSending /> },
    { name: '推荐', view: <Recommendation /> },
    { name: '已交付', view: <Delivered /> },
    { name: '已交付，单列', view: <Delivered singleColumn /> },
  ],
}
