import { UploadedImage } from '@/models/UploadedImage'
import type { AlbumAsset } from '@/platform/media/photoLibrary'

/** The kinds of tasks, and what each carries. */
export const taskTypes = [
  /** Unedited photos of an order. */
  'uploadRaw',
  /** Refined photos and clips of an order. */
  'uploadTruing',
  'uploadOpus',
  'uploadPhotoPackages',
  /** A photographer's application. */
  'uploadIDCard',
  /** Deletes the photos of a cancelled application on the server. */
  'dropIDCard',
  'downloadData',
  'editSeries',
  'copySeries',
  'evaluation',
  /** A section of a new series, while it is being written. */
  'publishSeries',
] as const

export type QVUploadImageTaskType = (typeof taskTypes)[number]

export type QVUploadImageTaskUploadState =
  | 'success'
  | 'error'
  | 'uploading'
  | 'finish'
  /** Waits behind another task. */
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
  /** Place of the file among the task's files; -1 for a closing request. */
  readonly index?: number
  readonly dataType?: QVUploadImageTaskUploadDataType
  /** With `uploading`: how much of the file has been sent, from 0 to 1. */
  readonly share?: number
  /** With `success`: the server's answer. With `finish`: the result of the last step. */
  readonly data?: unknown
  /** With `error`: the reason, if the user can do something about it. */
  readonly message?: string
  /** With `error`: the user was told before. This was an automatic retry, which needs no second message. */
  readonly isRepeated?: boolean
  /** Files of the task that are done, and the pictures and clips among them. */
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
  /** Sends the original photo, too, not only its compressed copy. */
  readonly keepOriginal: boolean
  /** Cancelled while it was sent. The server may have the file: it is sent again to learn its address, then deleted there. */
  readonly isTakenBack?: boolean
}

/** A file of the server on its way to the phone. */
export interface DownloadStep {
  readonly dataType: 'image' | 'video'
  readonly downloadPath: string
  /** What the file is called on the phone. */
  readonly name: string
  /** Address of the picture that the screen shows for it. */
  readonly cover: string
}

/** A request that follows the files. */
export interface ClosingStep {
  readonly dataType: 'text'
  readonly method: 'post' | 'put' | 'delete'
  readonly path: string
  readonly body: object
  /** The server's answers to the files go into the body under this key, in the order of the files. */
  readonly answersKey?: string
  /** Takes only the answers to photos that the user has marked. */
  readonly onlySelected?: boolean
}

/** Saves the downloaded files of an album to the phone. */
export interface ArchiveStep {
  readonly dataType: 'text'
  /** File name of the archive, without its ending. */
  readonly archive: string
  readonly order_id: string
}

export type StepPlan = FileStep | DownloadStep | ClosingStep | ArchiveStep

/** One step of a task, as its database row describes it. */
export class UploadImageTaskItem<Plan extends StepPlan = StepPlan> {
  /** Width and height of the compressed copy, once that is stored. */
  copy?: { width: number; height: number }
  /** Set when the step is done. */
  answer?: { data?: unknown }
  /** Attempts in a row that failed because of the network or the server. */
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

  /** A file that still belongs to the task. */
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

/** Why a task has failed. */
export interface UploadFault {
  /** `passing`: retried automatically, as after a lost connection. `refused`: waits for the user's decision. */
  readonly kind: 'passing' | 'refused'
  /** Shown to the user. Without it, the page only says that sending has failed. */
  readonly reason?: string
  /** One file is the cause, and the others can be sent without it. */
  readonly canSkip?: boolean
  /** The server would refuse the same content again, so the user is offered no retry. */
  readonly isFinal?: boolean
}

/** A task of the queue, as screens see it. Its rows in the database are the source of truth. */
export class UploadImageTask {
  isRunning = false
  lastProgress: UploadImageTaskProgress = {}
  fault?: UploadFault
  /** The user was told of the failure, and no step has succeeded since. */
  isFaultTold = false
  /** It failed, and was retried once the other tasks were done. */
  hadSecondTry = false
  /** The compressed copy of the photo that is being sent, or was sent last. */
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

  /** Waits for the user's decision. */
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
