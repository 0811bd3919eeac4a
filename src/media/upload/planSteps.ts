/*
 * Turns an upload request into the ordered steps of its task. `planSteps` describes the sources
 * through `planFile` or `planDownload`, then appends what has to follow them: one archive step for
 * a download, otherwise the requests that the `closing` function of the kind derives from the
 * finish parameters. The row of `uploadKinds` for the task type supplies paths, fields and closing
 * requests. Planning is synchronous and sends nothing.
 */
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { type FinishParams, uploadKinds } from './ImageUploadService'
import type { SentForm } from './sentForms'
import {
  type ArchiveStep,
  type ClosingStep,
  type DownloadStep,
  type FileStep,
  type QVUploadImageTaskType,
  SeriesImageUploadTask,
  UploadImageTaskItem,
} from './UploadImageTask'

/** What a task can be made of: files that the user has picked, or for a download files of the server. */
type UploadSource = UploadedImage | AlbumAsset | SeriesImageUploadTask | VideoInfo | string

/**
 * The conditional part ties `finishParams` to the kind: it must be given unless the parameters of
 * that kind may be undefined, and then it can only be left out or undefined.
 */
export type UploadRequest<Type extends QVUploadImageTaskType = QVUploadImageTaskType> = {
  taskType: Type
  sourceItems: readonly UploadSource[]
  /** Restored for the user if the upload is refused or cancelled. */
  form?: SentForm
} & (undefined extends FinishParams[Type] ? { finishParams?: undefined } : { finishParams: FinishParams[Type] })

/** The steps of a task: one for each file, then the closing requests. */
export function planSteps<Type extends QVUploadImageTaskType>(request: UploadRequest<Type>): UploadImageTaskItem[] {
  const { closing } = uploadKinds[request.taskType]
  const params = request.finishParams as FinishParams[Type]
  const files = request.sourceItems.map((source, place) => {
    const plan = request.taskType === 'downloadData' ? planDownload(source) : planFile(request, source, place)
    // Only a source that is itself an `UploadedImage` goes along with its step. For a
    // `SeriesImageUploadTask` the third argument is undefined, although `planFile` builds the plan
    // from the image inside it.
    return new UploadImageTaskItem(place, plan, source instanceof UploadedImage ? source : undefined)
  })
  if (request.taskType === 'downloadData') {
    const plan: ArchiveStep = { ...(params as FinishParams['downloadData']), dataType: 'text' }
    return [...files, new UploadImageTaskItem(files.length, plan)]
  }
  // A deep copy, as the database keeps it: the caller may change its form later.
  const requests: ClosingStep[] = JSON.parse(
    JSON.stringify((closing?.(params) ?? []).map((plan) => ({ ...plan, dataType: 'text' }))),
  )
  // Positions run on without a gap: three files and two closing requests give 0, 1, 2 and then 3,
  // 4. A kind without `closing` yields the files alone.
  return [...files, ...requests.map((plan, index) => new UploadImageTaskItem(files.length + index, plan))]
}

function planFile<Type extends QVUploadImageTaskType>(
  { taskType, finishParams }: UploadRequest<Type>,
  source: UploadSource,
  place: number,
): FileStep {
  const kind = uploadKinds[taskType]
  const picture = source instanceof SeriesImageUploadTask ? source.image : source
  const asset = picture instanceof UploadedImage ? picture.pickedAsset : (picture as AlbumAsset)
  const isVideo = asset?.kind === 'video'
  const path = isVideo ? kind.video : kind.image
  // An `UploadedImage` without a picked asset ends here, as does a video or picture for which the
  // kind has no path. The error leaves `planSteps` as a whole, so no partial list of steps is
  // returned.
  if (!asset || !path) throw new Error(`Nothing to send for ${taskType}`)
  return {
    dataType: isVideo ? 'video' : 'image',
    path,
    asset,
    fields: {
      ...kind.fields?.(finishParams as FinishParams[Type], place),
      ...(source instanceof SeriesImageUploadTask ? { key_name: source.key_name, spu_id: source.spu_id } : {}),
    },
    selected: picture instanceof UploadedImage && picture.selected,
    keepOriginal: kind.keepOriginal ?? false,
  }
}

function planDownload(source: UploadSource): DownloadStep {
  if (source instanceof VideoInfo) {
    return { dataType: 'video', downloadPath: source.vcr_url ?? '', cover: source.cover_img ?? '', name: '' }
  }
  if (source instanceof UploadedImage) {
    const { img_url = '', ori_image, name = '' } = source
    // `||` also passes over an empty `ori_image`, which the defaults above would not, as they
    // replace only undefined. The cover stays `img_url` even when the original is downloaded.
    return { dataType: 'image', downloadPath: ori_image || img_url, cover: img_url, name }
  }
  return { dataType: 'image', downloadPath: String(source), cover: String(source), name: '' }
}
