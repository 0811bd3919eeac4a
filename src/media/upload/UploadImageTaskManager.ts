import { filter, firstValueFrom } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { randomCode } from '@/core/randomCode'
import type { UploadedImage } from '@/models/UploadedImage'
import { saveBytesToGallery } from '@/platform/media/gallery'
import { showToast } from '@/platform/showToast'
import { ImageUploadService } from './ImageUploadService'
import { planSteps, type UploadRequest } from './planSteps'
import { StepSender } from './StepSender'
import {
  nonOrderTypes,
  type QVUploadImageTaskType,
  QVUploadImageTaskUploadState as State,
  UploadImageTask,
} from './UploadImageTask'
import { UploadRunner } from './UploadRunner'
import { UploadTaskList } from './UploadTaskList'
import { UploadTaskStore } from './UploadTaskStore'
import { phoneTools, type UploadTools } from './UploadTools'

/*
 * Stored, then sent
 *
 * A task is a row for itself and a row for each of its steps: photo, clip, download, closing request. A step is open until
 * its answer is stored, and the next step is the first open one. One loop does one step after the other. Everything else
 * (adding, removing, trying again, login, network, a restart) only changes rows and wakes the loop. So nothing is sent
 * twice side by side, and it does not matter where the app was killed.
 */

interface QueueOptions {
  /** Names its rows. */
  name: string
  /** A second task of a kind is refused while the first is there. */
  oneOfEachKind: boolean
  /** A failed task lets the others pass and is tried once more after them; else it holds them back. */
  failedLetPass: boolean
  tools?: UploadTools
  patience?: readonly number[]
}

export class UploadImageTaskManager {
  /** The queue of all forms. */
  static readonly instance = new UploadImageTaskManager({ name: 'forms', oneOfEachKind: true, failedLetPass: false })

  private readonly list: UploadTaskList
  private readonly sender: StepSender
  private readonly runner: UploadRunner
  private readonly adding = new Set<QVUploadImageTaskType>()

  constructor(private readonly options: QueueOptions) {
    const { tools = phoneTools, patience = [2000, 5000, 10_000], failedLetPass } = options
    const store = new UploadTaskStore(options.name)
    this.list = new UploadTaskList(store, tools.account)
    this.sender = new StepSender(store, tools)
    this.runner = new UploadRunner(this.list, store, this.sender, { failedLetPass, patience })
  }

  /** What happens to the tasks, told when it has been stored. */
  get notifier() {
    return this.list.notifier
  }

  /** The tasks of the signed-in account, the oldest first. */
  get tasks(): readonly UploadImageTask[] {
    return this.list.tasks
  }

  get currentTask(): UploadImageTask | undefined {
    return this.list.current
  }

  get currentTaskType(): QVUploadImageTaskType | undefined {
    return this.currentTask?.taskType
  }

  /** The last task of this kind. */
  taskById(type: QVUploadImageTaskType): UploadImageTask | undefined {
    return this.tasks.findLast((task) => task.taskType === type)
  }

  /** Something other than photos of orders is on its way. */
  get hasNonOrderTask(): boolean {
    return this.tasks.some((task) => nonOrderTypes.includes(task.taskType))
  }

  /**
   * Stores a task; from then on it arrives, whatever happens to the app. False: it was refused, the person has been told,
   * and the caller keeps its content.
   */
  async addTask<Type extends QVUploadImageTaskType>(request: UploadRequest<Type>): Promise<boolean> {
    const { taskType } = request
    try {
      await this.list.refresh()
      if (this.options.oneOfEachKind && (this.adding.has(taskType) || this.taskById(taskType))) {
        showToast('已经有相同任务在任务列表，请稍后执行')
        return false
      }
      const task = new UploadImageTask(`${Date.now()}${randomCode()}`, taskType, planSteps(request))
      this.adding.add(taskType)
      await this.list.add(task).finally(() => this.adding.delete(taskType))
      this.list.tell(task, { uploadState: this.runner.nextTask === task ? State.startUpload : State.addQueue })
      this.runner.wake()
      return true
    } catch (error) {
      AppLogger.error(error, 'addTask')
      showToast('任务添加失败，请重试')
      return false
    }
  }

  /** Takes a task out of the queue, also while it is being sent. */
  async removeTask(type: QVUploadImageTaskType) {
    const task = this.currentTaskType === type ? this.currentTask : this.taskById(type)
    if (!task) return
    await this.list.remove(task)
    this.list.tell(task, { uploadState: State.delete })
    this.runner.wake()
    await this.sender.forget(task, task.steps)
  }

  /** Drops all tasks of an account, without a word. For a person who signs out: the login may have gone already. */
  async clear(account: string) {
    const tasks = await this.list.tasksOf(account)
    for (const task of tasks) await this.list.remove(task)
    this.runner.wake()
    for (const task of tasks) await this.sender.forget(task, task.steps)
  }

  /** Tries a failed task again, from the step at which it failed. */
  async resume(type: QVUploadImageTaskType) {
    const task = this.tasks.find((other) => other.taskType === type && other.fault)
    if (!task) return
    await this.runner.retry(task)
    this.runner.wake()
  }

  /** Goes on after anything that may have been missing: network, app, login, database. */
  async goOn() {
    try {
      await this.list.refresh()
      await this.runner.goOn()
    } catch (error) {
      AppLogger.warning(error, 'goOn')
    }
  }

  /**
   * Takes a picture back that has not gone out. One that is on its way is waited for: then its record holds the address by
   * which the server can delete it.
   */
  async takeBack(image: UploadedImage) {
    const task = this.tasks.find(({ steps }) => steps.some((step) => step.image === image))
    const step = task?.steps.find((other) => other.image === image)
    if (!task || !step) return
    const isLeaving = () =>
      this.list.has(task) && task.nextStep === step && step.copy !== undefined && task.fault !== 'refused'
    await firstValueFrom(this.notifier.pipe(filter(() => !isLeaving())))
    if (step.answer || !this.list.has(task)) return
    const isBlocking = task.nextStep === step
    const removed = this.list.removeStep(task, step)
    // While its row is being deleted, a copy that has just become ready could leave.
    this.runner.wake()
    await removed
    if (isBlocking && task.fault) await this.runner.retry(task)
    this.runner.wake()
    await this.sender.forget(task, [step])
  }
}

/** The pictures of a new series, sent section by section while it is being written. */
export const UploadQueue = new UploadImageTaskManager({ name: 'drafts', oneOfEachKind: false, failedLetPass: true })

/** Saves one picture of the server to the phone. */
export async function downloadImage({ ori_image, img_url }: UploadedImage) {
  try {
    await saveBytesToGallery(await ImageUploadService.download(ori_image || img_url || ''))
  } catch (error) {
    AppLogger.error(error, 'downloadImage')
    showToast('下载失败')
  }
}
