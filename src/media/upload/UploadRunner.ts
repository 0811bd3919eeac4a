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

/** Progress is told at most four times a second. */
const progressInterval = 250

/** How long a queue waits when the line is lost, in milliseconds. */
export interface UploadPatience {
  /** Before each further try. After them the task counts as failed and lets others pass. */
  readonly tries: readonly number[]
  /** Before it begins again by itself: nobody may be looking, and a phone does not tell of each gap. The last one stays. */
  readonly rests: readonly number[]
}

const tooFull = '手机空间不足'
const isTooFull = (error: unknown) => (error as Error).name === 'QuotaExceededError'

/** What only a person can mend. For a phone that is too full, an album would be fetched again and again in vain. */
function refusalIn({ taskType }: UploadImageTask, error: unknown): RefusedError | undefined {
  if (error instanceof RefusedError) return error
  return isTooFull(error) && taskType === 'downloadData' ? new RefusedError(tooFull) : undefined
}

/** The one loop of a queue: it does the next open step of the task whose turn it is, until there is none. */
export class UploadRunner {
  /** How much of the file whose turn it is has gone out, from 0 to 1. */
  readonly sending = new BehaviorSubject<{ image: UploadedImage; share: number } | undefined>(undefined)
  private running?: { task: UploadImageTask; step: UploadImageTaskItem; abort: AbortController }
  private isLooping = false
  private isWoken = false
  /** Nobody is signed in, or another window has the database. */
  private isResting = false
  private endPause = () => {}
  /** So often in a row the line was given up. */
  private rests = 0
  private alarm?: ReturnType<typeof setTimeout>

  constructor(
    private readonly list: UploadTaskList,
    private readonly store: UploadTaskStore,
    private readonly sender: StepSender,
    private readonly patience: UploadPatience,
  ) {}

  /** A failed task lets the others pass. */
  get nextTask(): UploadImageTask | undefined {
    return this.list.tasks.find((task) => !task.fault)
  }

  /** For whoever has changed the rows. What is on its way and not wanted any more is broken off. */
  wake() {
    const { running } = this
    if (running && !(this.list.has(running.task) && running.task.steps.includes(running.step))) running.abort.abort()
    this.isWoken = true
    this.endPause()
    if (!this.isLooping) this.loop()
  }

  /** Something that was missing may be there again. */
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
    // It has left the server again.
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
    // The server does not have it.
    if (refusal && step.isTakenBack) return this.drop(task, step)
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
    // On a full phone it is told all the same, until the next start tries again.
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
    // Whatever was wrong may have gone by now.
    for (const failed of this.list.tasks.filter(
      ({ fault, hadSecondTry }) => fault?.kind === 'passing' || !hadSecondTry,
    )) {
      failed.hadSecondTry = true
      this.retry(failed)
    }
  }
}
