import { day, dayText, hour, timeOf, weekdayOf } from '../clock.ts'
import { overlaps, type Shoot, shootOf } from '../orders/freeTimes.ts'
import type { Package, Series } from '../tables/series.ts'

/** Hours from the photographer's opening time to the beginning of a shoot. */
const begins = [1.5, 6, 0]

/** Calendars of the photographers in the demo data: no two shoots overlap, and none falls on a day off. */
export class Diary {
  private readonly shoots = new Map<string, Shoot[]>()

  /** Takes the first free hours from that day on, or back from it with `step` -1. */
  take({ author, form }: Series, item: Package, wanted: number, step: 1 | -1): number {
    const taken = this.shoots.get(author) ?? []
    const opens = form.work_hours.split(',')[0]
    for (let time = wanted; ; time += step * day) {
      const text = dayText(time)
      if (!form.workdays.includes(weekdayOf(time)) || form.can_not_reserve_days.includes(text)) continue
      const opensAt = timeOf(`${text} ${opens}`) ?? time
      const shoots = begins.map((hours) => shootOf(form, item, opensAt + hours * hour))
      const free = shoots.find((shoot) => !taken.some((other) => overlaps(other, shoot)))
      if (!free) continue
      this.shoots.set(author, [...taken, free])
      return free.beginsAt
    }
  }
}
