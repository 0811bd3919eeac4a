import { AppLogger } from '@/core/AppLogger'
import { attempt } from '@/core/attempt'
import { randomCode } from '@/core/randomCode'
import type { UploadedImage } from '@/models/UploadedImage'
import { rememberAccount } from '@/net/rememberAccount'
import { showToast } from '@/platform/showToast'
import { uploadKinds } from './ImageUploadService'
import { planSteps, type UploadRequest } from './planSteps'
import { StepSender } from './StepSender'
import { sentForms } from './sentForms'
import { type QVUploadImageTaskType, UploadImageTask } from './UploadImageTask'
import { type UploadPatience, UploadRunner } from './UploadRunner'
import { UploadTaskList } from './UploadTaskList'
import { UploadTaskStore } from './UploadTaskStore'
import { phoneTools, type UploadTools } from './UploadTools'

/*
 * Stored, then sent
 *
 * A task is a row for itself and a row for each of its steps: photo, clip, download, closing request. A step is open until
 * its answer is stored, and the next step is the first open one. One loop does one step after the other. Everything else
 * (adding, removing, retrying, login, network, a restart) only changes rows and wakes the loop. So no step is sent twice in
 * parallel, and the app may be killed at any moment.
 */

interface QueueOptions {
  /** Marks the queue's rows in the database. */
  name: string
  /** A second task of the same type is refused while the first is being sent. */
  oneOfEachKind: boolean
  tools?: UploadTools
  patience?: UploadPatience
}

const minute = 60_000
const usualPatience: UploadPatience = {
  tries: [2000, 5000, 10_000],
  rests: [minute, 2 * minute, 4 * minute, 7 * minute, 10 * minute],
}

export class UploadImageTaskManager {
  /** The queue of all forms. */
  static readonly instance = new UploadImageTaskManager({ name: 'forms', oneOfEachKind: true })

  private readonly list: UploadTaskList
  private readonly sender: StepSender
  private readonly runner: UploadRunner
  private readonly adding = new Set<QVUploadImageTaskType>()

  constructor(private readonly options: QueueOptions) {
    const { name, tools = phoneTools, patience = usualPatience } = options
    const store = new UploadTaskStore(name)
    this.list = new UploadTaskList(store, tools.account)
    this.sender = new StepSender(store, tools)
    this.runner = new UploadRunner(this.list, store, this.sender, patience)
  }

  /** Events of the tasks. A change is announced after it has been stored. */
  get notifier() {
    return this.list.notifier
  }

  /** See `UploadRunner`. */
  get sending() {
    return this.runner.sending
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

  /** Whether a task of these kinds is under way. Refused tasks do not count: they wait for the user, and block no others. */
  isSending(...types: readonly QVUploadImageTaskType[]): boolean {
    return this.tasks.some((task) => types.includes(task.taskType) && !task.isRefused)
  }

  /**
   * Stores a task. From then on it is sent even if the app is closed or killed in between. Returns `addQueue` if other tasks
   * go first, and undefined if the task was not added: the user has been told, and the caller keeps its content.
   */
  async addTask<Type extends QVUploadImageTaskType>(
    request: UploadRequest<Type>,
  ): Promise<'startUpload' | 'addQueue' | undefined> {
    const { taskType } = request
    const isSameAccount = rememberAccount(this.list.account)
    try {
      await this.list.refresh()
      // Opening the database takes time: another user may have signed in meanwhile.
      if (!isSameAccount()) return undefined
      if (this.options.oneOfEachKind && (this.adding.has(taskType) || this.isSending(taskType))) {
        showToast('已经有相同任务在任务列表，请稍后执行')
        return undefined
      }
      const task = new UploadImageTask(`${Date.now()}${randomCode()}`, taskType, planSteps(request))
      this.adding.add(taskType)
      if (request.form) sentForms.keep(task, request.form)
      try {
        await this.list.add(task)
      } catch (error) {
        // Else the kept form would hold its photos in the library for ever.
        sentForms.forget(task)
        throw error
      } finally {
        this.adding.delete(taskType)
      }
      const uploadState = this.runner.nextTask === task ? 'startUpload' : 'addQueue'
      this.list.tell(task, { uploadState })
      this.runner.wake()
      return uploadState
    } catch (error) {
      AppLogger.error(error, 'addTask')
      showToast((error as Error).name === 'QuotaExceededError' ? '手机空间不足' : '任务添加失败，请重试')
      return undefined
    }
  }

  /** Takes a task out of the queue, also while it is being sent. */
  async removeTask(task: UploadImageTask) {
    const hasLeft = task.steps.some(({ answer, copy }) => answer || copy)
    // Delete the files of a failed task first: a full disk has no room to delete its row before.
    if (task.fault) await this.sender.forget(task, task.steps)
    await this.list.remove(task)
    if (task.taskType === 'uploadIDCard' && hasLeft) await attempt('removeTask', () => this.dropIdentityCard(task))
    this.list.tell(task, { uploadState: 'delete' })
    this.runner.wake()
    await this.sender.forget(task, task.steps)
    // Tasks that failed on a full disk may have room now.
    this.runner.goOn()
  }

  /** A task of its own, because users cancel an upload mostly when the network is bad. */
  private dropIdentityCard({ id }: UploadImageTask) {
    const steps = planSteps({ taskType: 'dropIDCard', sourceItems: [], finishParams: id })
    return this.list.add(new UploadImageTask(`${id} cancelled`, 'dropIDCard', steps))
  }

  /**
   * Drops all tasks of an account: at logout, when the session may have ended already, and when a new series replaces an
   * unfinished one. Sends no event for each task, only an empty one: the list has changed.
   */
  async clear(account: string) {
    const tasks = await this.list.tasksOf(account)
    for (const task of tasks) await this.list.remove(task)
    this.runner.wake()
    this.notifier.next({})
    for (const task of tasks) await this.sender.forget(task, task.steps)
  }

  /** Tries a failed task again, from the step at which it failed. */
  async resume(task: UploadImageTask) {
    if (!task.fault) return
    task.isFaultTold = false
    this.runner.retry(task)
    this.runner.wake()
  }

  /** Continues when the network, the app, the login or the database is back. */
  async goOn() {
    try {
      await this.list.refresh()
      this.runner.goOn()
    } catch (error) {
      AppLogger.warning(error, 'goOn')
    }
  }

  /**
   * Cancels the upload of a picture. If it may have reached the server already, the queue deletes it there as soon as the
   * network allows. A picture whose upload has ended is left to the caller, who deletes it by the address in its record.
   */
  async takeBack(image: UploadedImage) {
    const task = this.tasks.find(({ steps }) => steps.some((step) => step.image === image))
    const step = task?.steps.find((other) => other.image === image)
    if (!task || !step || step.answer) return
    const { plan } = step
    const isNext = task.nextStep === step
    const mayHaveLeft = isNext && step.copy && !task.isRefused
    if (mayHaveLeft && 'asset' in plan && uploadKinds[task.taskType].takeBack) {
      await this.list.changePlan(task, step, { ...plan, isTakenBack: true })
      return
    }
    const removed = this.list.removeStep(task, step)
    // Aborts the running request before the row is deleted: else the picture could still be sent meanwhile.
    this.runner.wake()
    await removed
    if (isNext && task.fault) this.runner.retry(task)
    this.runner.wake()
    await this.sender.forget(task, [step])
  }
}

/** Uploads the pictures of a new series only, while it is being written. Finished forms go by `UploadImageTaskManager.instance`. */
export const UploadQueue = new UploadImageTaskManager({ name: 'drafts', oneOfEachKind: false })
