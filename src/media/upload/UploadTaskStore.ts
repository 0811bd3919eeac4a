import { openDatabase } from '@/platform/database'
import {
  type QVUploadImageTaskType,
  type StepPlan,
  type UploadFault,
  UploadImageTask,
  UploadImageTaskItem,
} from './UploadImageTask'

const taskTable = `create table if not exists uploadTask
  (_id integer primary key autoincrement, id text unique, queue text, account text, taskType text, fault text)`
const stepTable = `create table if not exists uploadStep
  (task text, place integer, plan text, copy text, answer text, primary key (task, place)) without rowid`

interface TaskRow {
  id: string
  taskType: QVUploadImageTaskType
  fault: string | null
}

interface StepRow {
  task: string
  place: number
  plan: string
  copy: string | null
  answer: string | null
}

async function openTables() {
  await openDatabase(taskTable)
  return openDatabase(stepTable)
}

/** The rows of one queue: each task, and each of its steps with the answer it got. */
export class UploadTaskStore {
  constructor(private readonly queue: string) {}

  /** A row for the task and one for each step, all or none. */
  async add(account: string, task: UploadImageTask) {
    const database = await openTables()
    const plans = JSON.stringify(task.steps.map((step) => step.plan))
    await database.transaction([
      [
        'insert into uploadTask (id, queue, account, taskType) values (?, ?, ?, ?)',
        [task.id, this.queue, account, task.taskType],
      ],
      ['insert into uploadStep (task, place, plan) select ?, key, value from json_each(?)', [task.id, plans]],
    ])
  }

  /** The tasks of an account, the oldest first. */
  async load(account: string): Promise<UploadImageTask[]> {
    const database = await openTables()
    const [tasks, steps] = (
      await database.transaction([
        [
          // `dropFault` writes a text that is no JSON.
          `select id, taskType, iif(json_valid(fault), fault, null) as fault from uploadTask
           where queue = ? and account = ? order by _id`,
          [this.queue, account],
        ],
        [
          `select uploadStep.* from uploadStep join uploadTask on task = id
           where queue = ? and account = ? order by task, place`,
          [this.queue, account],
        ],
      ])
    ).map(({ rows }) => rows) as unknown as [TaskRow[], StepRow[]]
    return tasks.map(({ id, taskType, fault }) => {
      const task = new UploadImageTask(id, taskType, steps.filter((step) => step.task === id).map(readStep))
      if (fault) task.fault = JSON.parse(fault)
      return task
    })
  }

  async savePlan(task: UploadImageTask, { place, plan }: UploadImageTaskItem) {
    const database = await openTables()
    await database.execute('update uploadStep set plan = ? where task = ? and place = ?', [
      JSON.stringify(plan),
      task.id,
      place,
    ])
  }

  async saveCopy(task: UploadImageTask, { place, copy }: UploadImageTaskItem) {
    const database = await openTables()
    await database.execute('update uploadStep set copy = ? where task = ? and place = ?', [
      copy ? JSON.stringify(copy) : null,
      task.id,
      place,
    ])
  }

  async saveAnswer(task: UploadImageTask, place: number, data: unknown) {
    const database = await openTables()
    await database.execute('update uploadStep set answer = ? where task = ? and place = ?', [
      JSON.stringify({ data }),
      task.id,
      place,
    ])
  }

  saveFault(task: UploadImageTask, fault: UploadFault) {
    return this.writeFault(task, JSON.stringify(fault))
  }

  /**
   * Clears the fault. Called before a task is sent. On a full disk it throws, and nothing is sent: else the same files would leave
   * after every start. The text holds the time because SQLite skips a write that changes nothing.
   */
  dropFault(task: UploadImageTask) {
    return this.writeFault(task, `begun ${Date.now()}`)
  }

  private async writeFault(task: UploadImageTask, text: string) {
    const database = await openTables()
    await database.execute('update uploadTask set fault = ? where id = ?', [text, task.id])
  }

  async remove(task: UploadImageTask) {
    const database = await openTables()
    await database.transaction([
      ['delete from uploadStep where task = ?', [task.id]],
      ['delete from uploadTask where id = ?', [task.id]],
    ])
  }

  async removeStep(task: UploadImageTask, place: number) {
    const database = await openTables()
    await database.execute('delete from uploadStep where task = ? and place = ?', [task.id, place])
  }

  /** Ids of library files that tasks of any account still need: to send them, or to save them to the phone with their album. */
  static async neededAssets(): Promise<string[]> {
    const database = await openTables()
    const rows = await database.query<{ id: string | null }>(
      `select distinct coalesce(plan ->> '$.asset.id', answer ->> '$.data.id') as id from uploadStep
       where plan ->> '$.asset.id' is not null or (plan ->> '$.downloadPath' is not null and answer is not null)`,
    )
    return rows.flatMap(({ id }) => id ?? [])
  }
}

function readStep({ place, plan, copy, answer }: StepRow): UploadImageTaskItem {
  const step = new UploadImageTaskItem(place, JSON.parse(plan) as StepPlan)
  if (copy) step.copy = JSON.parse(copy)
  if (answer) step.answer = JSON.parse(answer)
  return step
}
