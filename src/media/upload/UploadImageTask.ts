import { UploadedImage } from '@/models/UploadedImage'
import type { AlbumAsset } from '@/platform/media/photoLibrary'

export enum QVUploadImageTaskType {
  /** Unedited photos of an order. */
  uploadRaw = 'uploadRaw',
  /** Refined photos and clips of an order. */
  uploadTruing = 'uploadTruing',
  uploadOpus = 'uploadOpus',
  uploadPhotoPackages = 'uploadPhotoPackages',
  /** A photographer's application. */
  uploadIDCard = 'uploadIDCard',
  downloadData = 'downloadData',
  editSeries = 'editSeries',
  copySeries = 'copySeries',
  evaluation = 'evaluation',
  /** A section of a new series, while it is being written. */
  publishSeries = 'publishSeries',
}

/** Everything but the photos of orders. */
export const nonOrderTypes: readonly QVUploadImageTaskType[] = Object.values(QVUploadImageTaskType).filter(
  (type) => type !== QVUploadImageTaskType.uploadRaw && type !== QVUploadImageTaskType.uploadTruing,
)

export enum QVUploadImageTaskUploadState {
  success = 'success',
  error = 'error',
  uploading = 'uploading',
  finish = 'finish',
  addQueue = 'addQueue',
  startUpload = 'startUpload',
  resume = 'resume',
  delete = 'delete',
}

export enum QVUploadImageTaskIsolateState {
  waiting = 'waiting',
  uploading = 'uploading',
  error = 'error',
}

export enum QVUploadImageTaskUploadDataType {
  image = 'image',
  video = 'video',
  /** A request without a file. */
  text = 'text',
}

/** What happened to a task. The first event of a queue is empty. */
export interface UploadImageTaskProgress {
  readonly uploadState?: QVUploadImageTaskUploadState
  readonly taskType?: QVUploadImageTaskType
  /** The file that it happened to; -1 for a closing request. */
  readonly index?: number
  readonly dataType?: QVUploadImageTaskUploadDataType
  /** With `uploading`: how much of the file has gone out, from 0 to 1. */
  readonly share?: number
  /** With `success`: what the server answered. */
  readonly data?: unknown
  /** With `error`: why, where a person can do something about it. */
  readonly message?: string
  /** Files of the task that have gone through, and the pictures and clips among them. */
  readonly doneCount?: number
  readonly imageCount?: number
  readonly videoCount?: number
}

/** A picture of a series section, for the tasks editSeries and copySeries. */
export class SeriesImageUploadTask {
  constructor(
    readonly image: UploadedImage,
    readonly key_name: string,
    readonly spu_id: string,
  ) {}
}

/** A file of the library on its way to the server. */
export interface FileStep {
  readonly dataType: QVUploadImageTaskUploadDataType.image | QVUploadImageTaskUploadDataType.video
  readonly path: string
  readonly asset: AlbumAsset
  /** Sent with the file. */
  readonly fields: Readonly<Record<string, string>>
  readonly selected: boolean
  readonly keepOriginal: boolean
}

/** A file of the server on its way to the phone. */
export interface DownloadStep {
  readonly dataType: QVUploadImageTaskUploadDataType.image | QVUploadImageTaskUploadDataType.video
  readonly downloadPath: string
  /** The picture that stands for it. */
  readonly cover: string
}

/** A request that follows the files. */
export interface ClosingStep {
  readonly dataType: QVUploadImageTaskUploadDataType.text
  readonly method: 'post' | 'put' | 'delete'
  readonly path: string
  readonly body: unknown
  /** This key of the body gets the answers of the files, in their order. */
  readonly answersKey?: string
  /** Only those of the files that were marked. */
  readonly onlySelected?: boolean
}

export type StepPlan = FileStep | DownloadStep | ClosingStep

/** One step of a task, as its row tells it. */
export class UploadImageTaskItem<Plan extends StepPlan = StepPlan> {
  /** Size of the copy that is stored and ready to go. */
  copy?: { width: number; height: number }
  /** Set when the step is done. */
  answer?: { data?: unknown }
  /** So often the line was lost over it. */
  lostTries = 0

  constructor(
    readonly place: number,
    readonly plan: Plan,
    /** The record that stands for the file on the screen: the caller's own, or one like it after a restart. */
    readonly image = imageOf(plan),
  ) {}

  get isFile(): boolean {
    return this.plan.dataType !== QVUploadImageTaskUploadDataType.text
  }
}

function imageOf(plan: StepPlan): UploadedImage {
  if ('asset' in plan) {
    return UploadedImage.of({ pickedAsset: plan.asset, name: plan.asset.title, selected: plan.selected })
  }
  return UploadedImage.of('cover' in plan ? { img_url: plan.cover } : {})
}

/** Why a task stands still: the line, which mends itself, or something that a person has to decide. */
export type UploadFault = 'line' | 'refused'

/** A task of the queue. Its rows in the database are the truth; this is how screens see them. */
export class UploadImageTask {
  isolateState = QVUploadImageTaskIsolateState.waiting
  lastProgress: UploadImageTaskProgress = {}
  fault?: UploadFault
  /** It has failed, let others pass, and was tried again after them. */
  hadSecondTry = false

  constructor(
    readonly id: string,
    readonly taskType: QVUploadImageTaskType,
    /** Files first, then the closing requests. */
    public steps: readonly UploadImageTaskItem[],
  ) {}

  get items(): UploadImageTaskItem[] {
    return this.steps.filter((step) => step.isFile)
  }

  /** The records of the files, in order. */
  get sourceItems(): UploadedImage[] {
    return this.items.map((item) => item.image)
  }

  get nextStep(): UploadImageTaskItem | undefined {
    return this.steps.find((step) => !step.answer)
  }

  get counts() {
    const done = this.items.filter((item) => item.answer)
    const videoCount = done.filter(({ plan }) => plan.dataType === QVUploadImageTaskUploadDataType.video).length
    return { doneCount: done.length, imageCount: done.length - videoCount, videoCount }
  }
}
