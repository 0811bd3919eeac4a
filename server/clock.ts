export const minute = 60 * 1000
export const hour = 60 * minute
export const day = 24 * hour

/** The one clock of the server. Tests move it. */
export class Clock {
  private offset = 0

  now(): number {
    return Date.now() + this.offset
  }

  advance(milliseconds: number) {
    this.offset += milliseconds
  }

  /** Runs `step` as if it were that time: so the demo data gets a past. */
  runAt(time: number, step: () => void) {
    const { offset } = this
    this.offset = Math.floor(time) - Date.now()
    step()
    this.offset = offset
  }
}

/** Texts hold China's time, wherever the server stands. It has had no summer time since 1991. */
const zone = 8 * hour

/** `2026-05-02` */
export const dayText = (time: number) => new Date(time + zone).toISOString().slice(0, 10)

/** The last `count` days up to that of `time`, latest first. */
export const lastDays = (time: number, count: number) =>
  Array.from({ length: count }, (_, ago) => dayText(time - ago * day))

/** `2026-05-02 10:12:33` */
export const timeText = (time: number) => new Date(time + zone).toISOString().slice(0, 19).replace('T', ' ')

/** Reads a text like `2026-05-02 10:12:33`, also without its seconds or its time. */
export function timeOf(text: string): number | undefined {
  const [, date, time] = /^(\d{4}-\d\d-\d\d)(?:[ T](\d\d:\d\d(?::\d\d)?))?/.exec(text) ?? []
  const read = (clock: string) => Date.parse(`${date}T${clock}+08:00`)
  // JavaScript takes 30 February for a day in March.
  if (!read('00:00') || dayText(read('00:00')) !== date) return undefined
  return read(time ?? '00:00') || undefined
}

export const midnightBefore = (time: number) => time - ((time + zone) % day)

/** 0 Sunday to 6 Saturday */
export const weekdayOf = (time: number) => new Date(time + zone).getUTCDay()
