import { BehaviorSubject } from 'rxjs'
import { databaseState } from '@/platform/database'
import { sentForms } from './sentForms'
import type { FileStep, UploadImageTask, UploadImageTaskItem, UploadImageTaskProgress } from './UploadImageTask'
import type { UploadTaskStore } from './UploadTaskStore'

/** The stored tasks of the account that is signed in, as screens see them. */
export class UploadTaskList {
  /** Events of the tasks. A change is announced after it has been stored. An empty event: the list has changed. */
  readonly notifier = new BehaviorSubject<UploadImageTaskProgress>({})
  /** The oldest first. */
  tasks: readonly UploadImageTask[] = []
  /** The account whose tasks these are, and the promise of reading them. */
  private read?: { account: string | undefined; done?: Promise<void> }

  constructor(
    private readonly store: UploadTaskStore,
    readonly account: () => string | undefined,
  ) {}

  get current(): UploadImageTask | undefined {
    return this.tasks.find((task) => task.isolateState === 'uploading') ?? this.tasks[0]
  }

  has(task: UploadImageTask): boolean {
    return this.tasks.includes(task)
  }

  /** Reads the rows anew when another account has signed in, or this window has lost the database or got it back. */
  async refresh(): Promise<void> {
    const account = databaseState.value === 'elsewhere' ? undefined : this.account()
    if (!this.read || this.read.account !== account) {
      this.read = { account }
      this.read.done = this.load(this.read)
    }
    await this.read.done
  }

  /** The tasks of any account, signed in or not. */
  async tasksOf(account: string): Promise<UploadImageTask[]> {
    const stored = await this.store.load(account)
    return stored.map((task) => this.tasks.find(({ id }) => id === task.id) ?? task)
  }

  async add(task: UploadImageTask) {
    const account = this.account()
    if (!account) throw new Error('No user is signed in')
    await this.store.add(account, task)
    this.tasks = [...this.tasks, task]
  }

  async remove(task: UploadImageTask) {
    await this.store.remove(task)
    sentForms.forget(task)
    this.tasks = this.tasks.filter((other) => other !== task)
  }

  async removeStep(task: UploadImageTask, step: UploadImageTaskItem) {
    task.steps = task.steps.filter((other) => other !== step)
    await this.store.removeStep(task, step.place)
    this.notifier.next({})
  }

  async changePlan(task: UploadImageTask, step: UploadImageTaskItem, plan: FileStep) {
    step.plan = plan
    await this.store.savePlan(task, step)
    this.notifier.next({})
  }

  tell(task: UploadImageTask, event: UploadImageTaskProgress) {
    task.lastProgress = { ...event, taskType: task.taskType, ...task.counts }
    this.notifier.next(task.lastProgress)
  }

  private async load(read: { account: string | undefined }) {
    this.tasks = []
    try {
      const tasks = read.account ? await this.store.load(read.account) : []
      if (this.read !== read) return
      this.tasks = tasks
      this.notifier.next({})
    } catch (error) {
      // The next call reads again.
      if (this.read === read) this.read = undefined
      throw error
    }
  }
}
