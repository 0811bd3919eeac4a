import type { Ground } from '../ground.ts'

/** Most values in a list. One more drops the oldest: guests can ask for codes as fast as the server answers. */
const most = 500_000

/** Values that expire, by key: codes, permits. They live in memory only. After a restart users have to ask for new ones. */
export class ShortLived<T> {
  private readonly entries = new Map<string, { value: T; end: number }>()

  constructor(
    private readonly server: Ground,
    private readonly life: number,
  ) {
    server.errands.everyMinute(() => {
      for (const key of this.entries.keys()) if (this.get(key) === undefined) this.remove(key)
    })
  }

  put(key: string, value: T) {
    this.entries.set(key, { value, end: this.server.clock.now() + this.life })
    const [oldest = ''] = this.entries.keys()
    if (this.entries.size > most) this.remove(oldest)
  }

  get(key: string): T | undefined {
    const entry = this.entries.get(key)
    return entry && this.server.clock.now() < entry.end ? entry.value : undefined
  }

  remove(key: string) {
    this.entries.delete(key)
  }

  /** Reads a value and removes it, for what works only once. */
  take(key: string): T | undefined {
    const value = this.get(key)
    this.remove(key)
    return value
  }
}
