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

  /** As if it were that time: so the demo data has a past. */
  runAt(time: number, step: () => void) {
    const { offset } = this
    this.offset = time - Date.now()
    step()
    this.offset = offset
  }
}

const two = (value: number) => String(value).padStart(2, '0')

/** `2026-05-02` */
export function dayText(time: number): string {
  const date = new Date(time)
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
}

/** `2026-05-02 10:12:33` */
export function timeText(time: number): string {
  const date = new Date(time)
  return `${dayText(time)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
}
