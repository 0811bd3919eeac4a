import { minute } from './clock.ts'

type Job = () => unknown

/** Background jobs. One that throws is logged, and the others go on. */
export class Errands {
  private readonly minuteJobs: Job[] = []
  private readonly running = new Set<Promise<unknown>>()
  private readonly timers = new Set<NodeJS.Timeout>()
  private readonly minuteTimer = setInterval(() => this.runMinuteJobs(), minute).unref()

  private isClosed = false

  everyMinute(job: Job) {
    this.minuteJobs.push(job)
  }

  /** For the timer, and for tests that moved the clock. */
  runMinuteJobs() {
    return Promise.all(this.minuteJobs.map((job) => this.run(job)))
  }

  async run(job: Job): Promise<void> {
    if (this.isClosed) return
    const errand = (async () => job())()
      .catch((error) => console.error(error))
      .then(() => void this.running.delete(errand))
    this.running.add(errand)
    return errand
  }

  later(milliseconds: number, job: Job) {
    if (this.isClosed) return
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      this.run(job)
    }, milliseconds).unref()
    this.timers.add(timer)
  }

  /** Starts no more jobs, and waits for those that run. */
  async close() {
    this.isClosed = true
    clearInterval(this.minuteTimer)
    for (const timer of this.timers) clearTimeout(timer)
    await Promise.all(this.running)
  }
}
