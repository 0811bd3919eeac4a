import { UploadedImage } from '@/models/UploadedImage'
import type { AlbumAsset } from '@/platform/media/photoLibrary'

/** The kinds of tasks, and what each carries. */
const taskTypes = [
  /** Unedited photos of an order. */
  'uploadRaw',
  /** Refined photos and clips of an order. */
  'uploadTruing',
  'uploadOpus',
  'uploadPhotoPackages',
  /** A photographer's application. */
  'uploadIDCard',
  'downloadData',
  'editSeries',
  'copySeries',
  'evaluation',
  /** A section of a new series, while it is being written. */
  'publishSeries',
] as const

export type QVUploadImageTaskType = (typeof taskTypes)[number]

/** What a photographer sends to his customer. */
export const orderTypes: readonly QVUploadImageTaskType[] = ['uploadRaw', 'uploadTruing']
export const nonOrderTypes = taskTypes.filter((type) => !orderTypes.includes(type))

export type QVUploadImageTaskUploadState =
  | 'success'
  | 'error'
  | 'uploading'
  | 'finish'
  /** Another task is ahead. */
  | 'addQueue'
  | 'startUpload'
  | 'resume'
  | 'delete'

type QVUploadImageTaskIsolateState = 'waiting' | 'uploading' | 'error'

/** "text" is a request without a file. */
type QVUploadImageTaskUploadDataType = 'image' | 'video' | 'text'

/** What happened to a task. The first event of a queue is empty. */
export interface UploadImageTaskProgress {
  readonly uploadState?: QVUploadImageTaskUploadState
  readonly taskType?: QVUploadImageTaskType
  /** The file that it happened to; -1 for a closing request. */
  readonly index?: number
  readonly dataType?: QVUploadImageTaskUploadDataType
  /** With `uploading`: how much of the file has gone out, from 0 to 1. */
  readonly share?: number
  /** With `success`: what the server answered. With `finish`: what came of the last step. */
  readonly data?: unknown
  /** With `error`: why, where a person can do something about it. */
  readonly message?: string
  /** With `error`: it was told before, and the queue has tried again by itself. */
  readonly isRepeated?: boolean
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
  readonly dataType: 'image' | 'video'
  readonly path: string
  readonly asset: AlbumAsset
  /** Sent with the file. */
  readonly fields: Readonly<Record<string, string>>
  readonly selected: boolean
  /** The chosen file travels beside its small copy. */
  readonly keepOriginal: boolean
  /** Nobody wants it any more, but the server may have it: it is sent again to learn its address, then deleted there. */
  readonly isTakenBack?: boolean
}

/** A file of the server on its way to the phone. */
export interface DownloadStep {
  readonly dataType: 'image' | 'video'
  readonly downloadPath: string
  /** What the file is called on the phone. */
  readonly name: string
  /** The picture that stands for it. */
  readonly cover: string
}

/** A request that follows the files. */
export interface ClosingStep {
  readonly dataType: 'text'
  readonly method: 'post' | 'put' | 'delete'
  readonly path: string
  readonly body: object
  /** This key of the body gets the answers of the files, in their order. */
  readonly answersKey?: string
  /** Only those of the files that were marked. */
  readonly onlySelected?: boolean
}

/** Hands the phone what has been downloaded. */
export interface ArchiveStep {
  readonly dataType: 'text'
  /** What it is called. */
  readonly archive: string
  readonly order_id: string
}

export type StepPlan = FileStep | DownloadStep | ClosingStep | ArchiveStep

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
    public plan: Plan,
    /** The record that stands for the file on the screen: the caller's own, or one like it after a restart. */
    readonly image = imageOf(plan),
  ) {}

  get isTakenBack(): boolean {
    return 'asset' in this.plan && this.plan.isTakenBack === true
  }

  /** A file that is to arrive. */
  get isFile(): boolean {
    return this.plan.dataType !== 'text' && !this.isTakenBack
  }
}

function imageOf(plan: StepPlan): UploadedImage {
  if ('asset' in plan) {
    return UploadedImage.of({ pickedAsset: plan.asset, name: plan.asset.title, selected: plan.selected })
  }
  return UploadedImage.of('cover' in plan ? { img_url: plan.cover } : {})
}

/** Why a task stands still. */
export interface UploadFault {
  /** Tried again by itself, as when the line is lost or the phone is full; or for a person to decide. */
  readonly kind: 'passing' | 'refused'
  /** What he reads, where there is more to tell than that it has failed. */
  readonly reason?: string
  /** It lies in one file, and the others can go without it. */
  readonly canSkip?: boolean
  /** The same would be refused again. */
  readonly isFinal?: boolean
}

/** A task of the queue. Its rows in the database are the truth; this is how screens see them. */
export class UploadImageTask {
  isRunning = false
  lastProgress: UploadImageTaskProgress = {}
  fault?: UploadFault
  /** The person knows that it stands still, and nothing has arrived since. */
  isFaultTold = false
  /** It has failed, let others pass, and was tried again after them. */
  hadSecondTry = false
  /** The small copy that is on its way, or was the last to go. */
  sentCopy?: Blob

  constructor(
    readonly id: string,
    readonly taskType: QVUploadImageTaskType,
    /** Files first, then the closing requests. */
    public steps: readonly UploadImageTaskItem[],
  ) {}

  get isolateState(): QVUploadImageTaskIsolateState {
    if (this.fault) return 'error'
    return this.isRunning ? 'uploading' : 'waiting'
  }

  /** It stands still until a person decides. */
  get isRefused(): boolean {
    return this.fault?.kind === 'refused'
  }

  get items(): UploadImageTaskItem[] {
    return this.steps.filter((step) => step.isFile)
  }

  /** The records of the files, in order. */
  get sourceItems(): UploadedImage[] {
    return this.items.map((item) => item.image)
  }

  /** The id of the order or series that it belongs to. */
  get subject(): string | undefined {
    const last = this.steps.at(-1)?.plan
    if (last && 'archive' in last) return last.order_id
    const { order_id, spu_id }: { order_id?: string; spu_id?: string } = last && 'body' in last ? last.body : {}
    return order_id ?? spu_id
  }

  get nextStep(): UploadImageTaskItem | undefined {
    return this.steps.find((step) => !step.answer || step.isTakenBack)
  }

  get counts() {
    const done = this.items.filter((item) => item.answer)
    const videoCount = done.filter(({ plan }) => plan.dataType === 'video').length
    return { doneCount: done.length, imageCount: done.length - videoCount, videoCount }
  }
}
