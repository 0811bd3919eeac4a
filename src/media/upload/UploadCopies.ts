import { appFiles } from '@/platform/files'
import type { JpegPicture } from '@/platform/media/imageCodec'
import { RefusedError } from './ImageUploadService'
import type { FileStep, UploadImageTask, UploadImageTaskItem } from './UploadImageTask'
import type { UploadTaskStore } from './UploadTaskStore'
import type { UploadTools } from './UploadTools'

/*
 * The same bytes again
 *
 * The small copy of a photo is stored before it leaves, and kept until the server has answered. If only the answer gets
 * lost, the server knows the photo by its bytes and does not take it twice; encoded anew it could come out differently.
 */

const pathOf = (task: UploadImageTask, { place }: UploadImageTaskItem) => `uploads/${task.id}-${place}.jpg`

/** The compressed copies of photos, as they are sent. */
export class UploadCopies {
  private readonly making = new Map<UploadImageTaskItem, Promise<JpegPicture>>()

  constructor(
    private readonly store: UploadTaskStore,
    private readonly tools: UploadTools,
  ) {}

  /** Encodes a photo, unless it is ready or under way. */
  prepare(task: UploadImageTask, step: UploadImageTaskItem<FileStep>): Promise<JpegPicture> {
    const running = this.making.get(step)
    if (running) return running
    const made = this.find(task, step).finally(() => this.making.delete(step))
    this.making.set(step, made)
    // Prevents an unhandled rejection when a copy is made ahead: its own step tries again, and reports the failure.
    made.catch(() => {})
    return made
  }

  /** Deletes the copies of steps that are answered or cancelled. */
  async drop(task: UploadImageTask, steps: readonly UploadImageTaskItem[]) {
    for (const step of steps) {
      await this.making.get(step as UploadImageTaskItem<FileStep>)?.catch(() => {})
      if (!step.copy) continue
      await appFiles.remove(pathOf(task, step))
      step.copy = undefined
      await this.store.saveCopy(task, step)
    }
  }

  private async find(task: UploadImageTask, step: UploadImageTaskItem<FileStep>): Promise<JpegPicture> {
    const stored = step.copy && (await appFiles.read(pathOf(task, step)))
    if (step.copy && stored) return { file: stored, ...step.copy }
    const { asset } = step.plan
    const original = await this.tools.openFile(asset)
    const made = original && (await this.tools.compress(original).catch(() => undefined))
    if (!made) throw new RefusedError('无法读取', true)
    await appFiles.write(pathOf(task, step), made.file)
    step.copy = { width: made.width, height: made.height }
    await this.store.saveCopy(task, step)
    return made
  }
}
