import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { dayAfter, type WorkHours } from './bookingRequest'

/** When a shoot begins and ends: "2026-05-02 10:00:00". */
interface ShootTime {
  begin: string
  end: string
}

/** Whether a package is sold by days. Its shoot begins and ends with the photographer's working hours. */
export const isOfDays = (item: SeriesPackage) => Boolean(item.shoot_day)

/** Hours and minutes at which a shoot may begin. The server refuses a time outside the working hours. */
export function startWheels({ opens, closes }: WorkHours): [hours: string[], minutes: string[]] {
  const hours = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'))
  return [hours.filter((hour) => hour >= opens.slice(0, 2) && hour <= closes.slice(0, 2)), ['00', '30']]
}

/** Undefined until day and start are chosen. */
export function shootTime(
  item: SeriesPackage,
  { opens, closes }: WorkHours,
  day: string | undefined,
  start: string | undefined,
): ShootTime | undefined {
  if (!day || !start) return undefined
  if (isOfDays(item)) {
    return { begin: `${day} ${opens}:00`, end: `${dayAfter(day, Number(item.shoot_day) - 1)} ${closes}:00` }
  }
  const begin = `${day} ${start}:00`
  const end = new Date((DateUtil.toEpochMillis(begin) ?? 0) + Number(item.shoot_hour) * 60 * 60_000)
  return { begin, end: formatChineseDate(end) }
}

const dayWords = ['当日', '次日', '三日', '四日', '五日', '六日', '七日', '八日', '九日', '十日']

/** "次日 02:00", and from the eleventh day on the date. */
export function endText({ begin, end }: ShootTime): string {
  const day = begin.slice(0, 10)
  const word = dayWords.find((_, days) => end.startsWith(dayAfter(day, days)))
  return `${word ?? formatChineseDate(end, DateFormat.ZH_MONTH_DAY)} ${formatChineseDate(end, DateFormat.HOUR_MINUTE)}`
}
