import { dayText, lastDays } from './clock.ts'
import type { Ground } from './ground.ts'

/** The app requests it at each start. */
const startPath = '/works/series_settings/'
const monthLength = 30

/** Visitor statistics. Page views and starts are counted in memory and written once a minute, not at each request. */
export class Visits {
  private readonly days
  private readonly visits
  private readonly visitsOn
  private readonly fresh = new Map<string, { views: number; opens: number }>()

  constructor(private readonly server: Ground) {
    const { visitDays, visits } = server.store.tables
    this.days = visitDays
    this.visits = visits
    this.visitsOn = visits.indexBy((visit) => visit.day)
    server.errands.everyMinute(() => this.write())
    server.http.addHook('onClose', async () => this.write())
  }

  count(username: string | undefined, method: string, path: string) {
    const today = dayText(this.server.clock.now())
    if (username && !this.visits.has(`${today} ${username}`)) {
      this.server.store.byTheWay(() => void this.visits.put({ day: today, username }))
    }
    if (method !== 'GET') return
    const { views, opens } = this.fresh.get(today) ?? { views: 0, opens: 0 }
    const isStart = path === startPath
    this.fresh.set(today, { views: views + Number(!isStart), opens: opens + Number(isStart) })
  }

  /** The figures of a day; undefined if there are none. */
  on(date: string) {
    this.write()
    const known = this.days.get(date)
    const dayUsers = this.visitsOn(date).length
    if (!known && dayUsers === 0) return undefined
    const last = Date.parse(`${date}T12:00:00+08:00`)
    const month = lastDays(last, monthLength).map((day) => this.visitsOn(day))
    const monthUsers = new Set(month.flat().map(({ username }) => username)).size
    return { views: known?.views ?? 0, opens: known?.opens ?? 0, dayUsers, monthUsers }
  }

  private write() {
    this.server.store.byTheWay(() => {
      for (const [date, { views, opens }] of this.fresh) {
        const before = this.days.get(date) ?? { day: date, views: 0, opens: 0 }
        this.days.put({ day: date, views: before.views + views, opens: before.opens + opens })
      }
      this.server.store.whenWritten(() => this.fresh.clear())
    })
  }
}
