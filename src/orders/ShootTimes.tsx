/*
 * Sets the begin and the end of an order next to each other, each drawn by `Time` from one date
 * text.
 */
import { DateFormat, DateUtil, formatChineseDate } from '@/core/DateUtil'
import type { OrderDetail } from '@/models/OrderDetail'
import { AppImages } from '@/ui/AppImages'
import styles from './ShootTimes.module.css'

/** When a shoot begins and when it ends, side by side. */
export const ShootTimes = ({ order }: { order: OrderDetail }) => (
  <section className={styles.times}>
    <Time label="开始时间" time={order.begin_datetime} />
    <img src={AppImages.orderSlash} alt="" />
    <Time label="结束时间" time={order.end_datetime} />
  </section>
)

/**
 * `time` may be undefined. It goes to the formatters as it is, so they decide what a missing time
 * shows.
 */
const Time = ({ label, time }: { label: string; time: string | undefined }) => (
  <div>
    <span>{label}</span>
    <strong>{formatChineseDate(time, DateFormat.ZH_HOUR_MINUTE)}</strong>
    <span>
      {formatChineseDate(time, DateFormat.ZH_MONTH_DAY)} {DateUtil.weekdayName(time)}
    </span>
  </div>
)
