import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { ImageUploadService, RefusedError, uploadKinds } from './ImageUploadService'
import { UploadCopies } from './UploadCopies'
import type { ClosingStep, FileStep, UploadImageTask, UploadImageTaskItem } from './UploadImageTask'
import type { UploadTaskStore } from './UploadTaskStore'
import type { UploadTools } from './UploadTools'

const isPhoto = (step: UploadImageTaskItem | undefined): step is UploadImageTaskItem<FileStep> =>
  step !== undefined && 'asset' in step.plan && step.plan.dataType === 'image'

/** The body of a closing request, with the server's answers to the files. */
function bodyOf(task: UploadImageTask, { body, answersKey, onlySelected }: ClosingStep) {
  if (!answersKey) return body
  const files = task.items.filter(({ plan }) => !onlySelected || ('selected' in plan && plan.selected))
  return { ...body, [answersKey]: files.map((file) => file.answer?.data) }
}

/** The downloaded files of an album: undefined where the server no longer had one. */
const downloadedBy = ({ items }: UploadImageTask) => items.map(({ answer }) => answer?.data as AlbumAsset | undefined)

/** Carries out a step of a task, and returns the server's answer. */
export class StepSender {
  private readonly copies: UploadCopies

  constructor(
    store: UploadTaskStore,
    private readonly tools: UploadTools,
  ) {
    this.copies = new UploadCopies(store, tools)
  }

  async send(
    task: UploadImageTask,
    step: UploadImageTaskItem,
    { signal, onProgress }: { signal: AbortSignal; onProgress: (share: number) => void },
  ): Promise<unknown> {
    const { plan } = step
    const options = { signal, onProgress, task: task.id }
    if ('method' in plan) return ImageUploadService.sendRequest(plan, bodyOf(task, plan), options)
    if ('archive' in plan) return this.tools.saveAlbum(plan.archive, downloadedBy(task))
    if ('downloadPath' in plan) {
      const file = await ImageUploadService.download(plan.downloadPath, { name: plan.name, signal })
      signal.throwIfAborted()
      return file && this.tools.keep(file)
    }
    const { takeBack } = uploadKinds[task.taskType]
    if (step.answer && takeBack) {
      const request = takeBack(plan.fields, step.answer.data)
      return ImageUploadService.sendRequest(request, request.body, options)
    }
    const copy = isPhoto(step) ? await this.copies.prepare(task, step) : undefined
    task.sentCopy = copy?.file
    const file = await this.tools.openFile(plan.asset)
    if (!file) throw new RefusedError('无法读取', true)
    signal.throwIfAborted()
    // Compresses the next photo while this one is being sent.
    const following = task.steps[task.steps.indexOf(step) + 1]
    if (isPhoto(following)) this.copies.prepare(task, following)
    return ImageUploadService.sendFile(plan, file, copy, options)
  }

  /** Deletes the stored copies of steps that are done or cancelled. */
  forget(task: UploadImageTask, steps: readonly UploadImageTaskItem[]) {
    return this.copies.drop(task, steps)
  }
}
