import { AppLogger } from '@/core/AppLogger'
import { LoadEvent, UpdateEvent } from '@/core/bloc/events'
import { SessionExpiredError } from '@/net/interceptors'
import { DatabaseElsewhereError } from '@/platform/database'
import { RefusedError } from './ImageUploadService'
import type { StepSender } from './StepSender'
import {
  QVUploadImageTaskType,
  QVUploadImageTaskIsolateState as RunState,
  QVUploadImageTaskUploadState as State,
  type UploadImageTask,
  type UploadImageTaskItem,
} from './UploadImageTask'
import type { UploadTaskList } from './UploadTaskList'
import type { UploadTaskStore } from './UploadTaskStore'

/** Progress is told at most four times a second. */
const progressInterval = 250

/** What only a person can mend. Trying again by itself would fetch or encode the same file in vain. */
function refusalIn(error: unknown): RefusedError | undefined {
  if (error instanceof RefusedError) return error
  return (error as Error).name === 'QuotaExceededError' ? new RefusedError('手机空间不足') : undefined
}

/** The one loop of a queue: it does the next open step of the task whose turn it is, until there is none. */
export class UploadRunner {
  private running?: { task: UploadImageTask; step: UploadImageTaskItem; abort: AbortController }
  private isLooping = false
  private isWoken = false
  /** Nobody is signed in, or another window has the database. */
  private isResting = false
  private endPause = () => {}

  constructor(
    private readonly list: UploadTaskList,
    private readonly store: UploadTaskStore,
    private readonly sender: StepSender,
    private readonly options: {
      /** A failed task lets the others pass and is tried once more after them; else it holds them back. */
      failedLetPass: boolean
      /** How long to wait before each further try when the line was lost. */
      patience: readonly number[]
    },
  ) {}

  get nextTask(): UploadImageTask | undefined {
    const [first] = this.options.failedLetPass ? this.list.tasks.filter((task) => !task.fault) : this.list.tasks
    return first?.fault ? undefined : first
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
  async goOn() {
    this.isResting = false
    for (const task of this.list.tasks) if (task.fault === 'line') await this.retry(task)
    this.wake()
  }

  async retry(task: UploadImageTask) {
    if (task.fault === 'refused') await this.store.saveFault(task, undefined)
    task.fault = undefined
    task.isolateState = RunState.waiting
    this.list.tell(task, { ...task.lastProgress, uploadState: State.resume })
  }

  private async loop() {
    this.isLooping = true
    while (this.isWoken) {
      this.isWoken = false
      try {
        while (await this.takeStep());
      } catch (error) {
        AppLogger.error(error, 'upload queue')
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
    if (task.isolateState !== RunState.uploading) {
      task.isolateState = RunState.uploading
      this.list.tell(task, { uploadState: State.uploading })
    }
    const abort = new AbortController()
    this.running = { task, step, abort }
    try {
      const data = await this.sender.send(task, step, { signal: abort.signal, onProgress: this.progressOf(task, step) })
      if (!abort.signal.aborted) await this.accept(task, step, data)
    } catch (error) {
      if (!abort.signal.aborted) await this.fail(task, step, error)
    } finally {
      this.running = undefined
      step.image.progress = undefined
      // Any state without a value takes the bar off the tile.
      if (step.isFile) step.image.stateHolder.add(new LoadEvent())
    }
    return true
  }

  private progressOf(task: UploadImageTask, step: UploadImageTaskItem) {
    const index = task.items.indexOf(step)
    let last = 0
    return (share: number) => {
      if (index < 0 || Date.now() - last < progressInterval) return
      last = Date.now()
      step.image.progress = share
      step.image.stateHolder.add(new UpdateEvent({ index, value: share }))
      this.list.tell(task, { uploadState: State.uploading, index, dataType: step.plan.dataType, share })
    }
  }

  private async accept(task: UploadImageTask, step: UploadImageTaskItem, data: unknown) {
    await this.store.saveAnswer(task, step.place, data)
    step.answer = { data }
    if (!step.isFile) return
    if (task.taskType === QVUploadImageTaskType.publishSeries) step.image.img_url = String(data)
    const index = task.items.indexOf(step)
    this.list.tell(task, { uploadState: State.success, index, dataType: step.plan.dataType, data })
    await this.sender.forget(task, [step])
  }

  private async fail(task: UploadImageTask, step: UploadImageTaskItem, error: unknown) {
    if (error instanceof SessionExpiredError || error instanceof DatabaseElsewhereError) {
      this.isResting = true
      return
    }
    const refusal = refusalIn(error)
    const pause = this.options.patience[step.lostTries++]
    if (!refusal && pause !== undefined) return this.pause(pause)
    step.lostTries = 0
    if (refusal) await this.store.saveFault(task, 'refused')
    task.fault = refusal ? 'refused' : 'line'
    task.isolateState = RunState.error
    const index = task.items.indexOf(step)
    const event = { uploadState: State.error, index, dataType: step.plan.dataType, message: refusal?.message }
    this.list.tell(task, event)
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
    this.list.tell(task, { uploadState: State.finish })
    if (!this.options.failedLetPass || this.nextTask) return
    for (const failed of this.list.tasks.filter((other) => !other.hadSecondTry)) {
      failed.hadSecondTry = true
      await this.retry(failed)
    }
  }
}
