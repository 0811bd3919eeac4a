import { BehaviorSubject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { attempt } from '@/core/attempt'
import type { UploadedImage } from '@/models/UploadedImage'
import { reasonOf } from '@/net/transfer'
import { DatabaseElsewhereError } from '@/platform/database'
import { RefusedError, uploadKinds } from './ImageUploadService'
import type { StepSender } from './StepSender'
import { sentForms } from './sentForms'
import type { UploadFault, UploadImageTask, UploadImageTaskItem } from './UploadImageTask'
import type { UploadTaskList } from './UploadTaskList'
import type { UploadTaskStore } from './UploadTaskStore'

/** Throttles progress events to four a second. */
const progressInterval = 250

/** Retry delays after a lost connection, in milliseconds. */
export interface UploadPatience {
  /** Before each retry of a step. After the last one the task counts as failed, and the next task goes on. */
  readonly tries: readonly number[]
  /**
   * Before each automatic retry of failed tasks. They need one, because the user may not be looking, and a phone does not report
   * every network failure. The last delay repeats.
   */
  readonly rests: readonly number[]
}

const tooFull = '手机空间不足'
const isTooFull = (error: unknown) => (error as Error).name === 'QuotaExceededError'

/** The refusal in an error. A full disk counts for downloads: automatic retries would fetch the same photos again and again. */
function refusalIn({ taskType }: UploadImageTask, error: unknown): RefusedError | undefined {
  if (error instanceof RefusedError) return error
  return isTooFull(error) && taskType === 'downloadData' ? new RefusedError(tooFull) : undefined
}

/** The one loop of a queue: it does the next open step of the task whose turn it is, until there is none. */
export class UploadRunner {
  /** The file that is being sent, and how much of it has been, from 0 to 1. */
  readonly sending = new BehaviorSubject<{ image: UploadedImage; share: number } | undefined>(undefined)
  private running?: { task: UploadImageTask; step: UploadImageTaskItem; abort: AbortController }
  private isLooping = false
  private isWoken = false
  /** Paused: the session has ended, or another window has opened the database. */
  private isResting = false
  private endPause = () => {}
  /** How many automatic restarts there were in a row: the index in `patience.rests`. */
  private rests = 0
  private alarm?: ReturnType<typeof setTimeout>

  constructor(
    private readonly list: UploadTaskList,
    private readonly store: UploadTaskStore,
    private readonly sender: StepSender,
    private readonly patience: UploadPatience,
  ) {}

  /** Failed tasks do not block the others. */
  get nextTask(): UploadImageTask | undefined {
    return this.list.tasks.find((task) => !task.fault)
  }

  /** Call it after each change of the rows: it aborts the running step if that was removed, and starts the loop. */
  wake() {
    const { running } = this
    if (running && !(this.list.has(running.task) && running.task.steps.includes(running.step))) running.abort.abort()
    this.isWoken = true
    this.endPause()
    if (!this.isLooping) this.loop()
  }

  /** Call it when something that was missing may be back, such as the network or disk space. */
  goOn() {
    this.isResting = false
    this.rests = 0
    this.beginAgain()
  }

  retry(task: UploadImageTask) {
    task.fault = undefined
    task.isRunning = false
    this.list.tell(task, { ...task.lastProgress, uploadState: 'resume' })
  }

  private beginAgain() {
    for (const task of this.list.tasks) if (task.fault?.kind === 'passing') this.retry(task)
    this.wake()
  }

  private async loop() {
    this.isLooping = true
    while (this.isWoken) {
      this.isWoken = false
      try {
        while (await this.takeStep());
      } catch (error) {
        AppLogger.error(error, 'upload queue')
        this.beginAgainLater()
      }
    }
    this.isLooping = false
  }

  /** False when there is nothing to do until something changes. */
  private async takeStep(): Promise<boolean> {
    await this.list.refresh()
    const task = this.isResting ? undefined : this.nextTask
    if (!task) return false
    const step = task.nextStep
    if (!step) {
      await this.finish(task)
      return true
    }
    const isBeginning = !task.isRunning
    if (isBeginning) {
      task.isRunning = true
      this.list.tell(task, { uploadState: 'uploading' })
    }
    const abort = new AbortController()
    this.running = { task, step, abort }
    try {
      if (isBeginning) await this.store.dropFault(task)
      const data = await this.sender.send(task, step, { signal: abort.signal, onProgress: this.progressOf(task, step) })
      if (!abort.signal.aborted) await this.accept(task, step, data)
    } catch (error) {
      if (!abort.signal.aborted) await this.fail(task, step, error)
    } finally {
      this.running = undefined
      this.sending.next(undefined)
    }
    return true
  }

  private progressOf(task: UploadImageTask, step: UploadImageTaskItem) {
    let last = 0
    return (share: number) => {
      if (!step.isFile || Date.now() - last < progressInterval) return
      last = Date.now()
      const index = task.items.indexOf(step)
      this.sending.next({ image: step.image, share })
      this.list.tell(task, { uploadState: 'uploading', index, dataType: step.plan.dataType, share })
    }
  }

  private async accept(task: UploadImageTask, step: UploadImageTaskItem, data: unknown) {
    this.rests = 0
    task.isFaultTold = false
    // This request has deleted the cancelled file on the server.
    if (step.isTakenBack && step.answer) return this.drop(task, step)
    await this.store.saveAnswer(task, step.place, data)
    step.answer = { data }
    if (!step.isFile) return
    if (task.taskType === 'publishSeries') step.image.img_url = String(data)
    const index = task.items.indexOf(step)
    this.list.tell(task, { uploadState: 'success', index, dataType: step.plan.dataType, data })
    await this.sender.forget(task, [step])
  }

  private async drop(task: UploadImageTask, step: UploadImageTaskItem) {
    await this.list.removeStep(task, step)
    await this.sender.forget(task, [step])
  }

  private async fail(task: UploadImageTask, step: UploadImageTaskItem, error: unknown) {
    if (reasonOf(error) === 'signedOut' || error instanceof DatabaseElsewhereError) {
      this.isResting = true
      return
    }
    const refusal = refusalIn(task, error)
    // The server refuses, so it does not have the cancelled file: nothing is left to delete.
    if (refusal && (step.isTakenBack || uploadKinds[task.taskType].isQuiet)) return this.drop(task, step)
    const isFull = isTooFull(error)
    const pause = this.patience.tries[step.lostTries++]
    if (!refusal && !isFull && pause !== undefined) return this.pause(pause)
    step.lostTries = 0
    if (refusal) await this.refuse(task, step, refusal)
    else {
      task.fault = { kind: 'passing', reason: isFull ? tooFull : undefined }
      this.beginAgainLater()
    }
    const isRepeated = task.isFaultTold
    task.isFaultTold = true
    const index = task.items.indexOf(step)
    const message = refusal && !refusal.message ? undefined : task.fault?.reason
    this.list.tell(task, { uploadState: 'error', index, dataType: step.plan.dataType, message, isRepeated })
  }

  private async refuse(task: UploadImageTask, step: UploadImageTaskItem, { message, isOfFile, isFinal }: RefusedError) {
    const canSkip = isOfFile && step.isFile && task.items.length > 1 && !uploadKinds[task.taskType].needsAll
    const file = isOfFile && 'asset' in step.plan ? `“${step.plan.asset.title}”` : ''
    const { title } = sentForms.of(task)
    const words = message || (title || file ? '内容发送失败' : '')
    const reason = [title, `${file}${words}`].filter(Boolean).join('：') || undefined
    const fault: UploadFault = { kind: 'refused', reason, canSkip, isFinal }
    task.fault = fault
    // A full disk cannot store the fault. The user still reads it now, and the next start retries the task.
    await attempt('refuse', () => this.store.saveFault(task, fault))
  }

  private beginAgainLater() {
    const { rests } = this.patience
    clearTimeout(this.alarm)
    this.alarm = setTimeout(() => this.beginAgain(), rests[Math.min(this.rests++, rests.length - 1)])
  }

  private pause(milliseconds: number) {
    return new Promise<void>((resolve) => {
      this.endPause = resolve
      setTimeout(resolve, milliseconds)
    })
  }

  private async finish(task: UploadImageTask) {
    await this.sender.forget(task, task.steps)
    await this.list.remove(task)
    this.list.tell(task, { uploadState: 'finish', data: task.steps.at(-1)?.answer?.data })
    if (this.nextTask) return
    // Nothing else is left to send: retry failed tasks, whose cause may be gone. Refused ones get one such retry.
    for (const failed of this.list.tasks.filter(
      ({ fault, hadSecondTry }) => fault?.kind === 'passing' || !hadSecondTry,
    )) {
      failed.hadSecondTry = true
      this.retry(failed)
    }
  }
}
