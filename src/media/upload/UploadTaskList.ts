import { BehaviorSubject } from 'rxjs'
import { databaseState } from '@/platform/database'
import {
  QVUploadImageTaskIsolateState,
  type UploadImageTask,
  type UploadImageTaskItem,
  type UploadImageTaskProgress,
} from './UploadImageTask'
import type { UploadTaskStore } from './UploadTaskStore'

/** The stored tasks of the account that is signed in, as screens see them. */
export class UploadTaskList {
  /** What happens to the tasks, told when it has been stored. */
  readonly notifier = new BehaviorSubject<UploadImageTaskProgress>({})
  /** The oldest first. */
  tasks: readonly UploadImageTask[] = []
  /** Whose tasks they are. */
  private read?: { account: string | undefined; done: Promise<void> }

  constructor(
    private readonly store: UploadTaskStore,
    private readonly account: () => string | undefined,
  ) {}

  get current(): UploadImageTask | undefined {
    return this.tasks.find((task) => task.isolateState === QVUploadImageTaskIsolateState.uploading) ?? this.tasks[0]
  }

  has(task: UploadImageTask): boolean {
    return this.tasks.includes(task)
  }

  /** Reads the rows when another account has signed in, or the database has changed hands. */
  refresh(): Promise<void> {
    const account = databaseState.value === 'elsewhere' ? undefined : this.account()
    if (this.read?.account === account && this.read) return this.read.done
    const read = { account, done: this.load(account) }
    this.read = read
    // A read that failed is done again.
    read.done.catch(() => {
      if (this.read === read) this.read = undefined
    })
    return read.done
  }

  /** The tasks of any account, signed in or not. */
  async tasksOf(account: string): Promise<UploadImageTask[]> {
    const stored = await this.store.load(account)
    return stored.map((task) => this.tasks.find(({ id }) => id === task.id) ?? task)
  }

  async add(task: UploadImageTask) {
    const account = this.account()
    if (!account) throw new Error('Nobody is signed in')
    await this.store.add(account, task)
    this.tasks = [...this.tasks, task]
  }

  async remove(task: UploadImageTask) {
    await this.store.remove(task)
    this.tasks = this.tasks.filter((other) => other !== task)
  }

  async removeStep(task: UploadImageTask, step: UploadImageTaskItem) {
    task.steps = task.steps.filter((other) => other !== step)
    await this.store.removeStep(task, step.place)
  }

  tell(task: UploadImageTask, event: UploadImageTaskProgress) {
    task.lastProgress = { ...event, taskType: task.taskType, ...task.counts }
    this.notifier.next(task.lastProgress)
  }

  private async load(account: string | undefined) {
    this.tasks = []
    const tasks = account ? await this.store.load(account) : []
    if (this.read?.account !== account) return
    this.tasks = tasks
    this.notifier.next({})
  }
}
