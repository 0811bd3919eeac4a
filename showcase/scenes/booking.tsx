/*
 * Shows the booking page twice from one sample request: once open for booking, once with no
 * working hours. Dates are counted from today, so the sample does not grow stale.
 */
import dayjs from 'dayjs'
import { BookingSource } from '@/agreed/BookingSource'
import { BookingTimePage } from '@/orders/BookingTimePage'
import type { SceneGroup } from '../Scene'

/**
 * A negative count goes back: on 10 May, `day(-30)` is 10 April and `day(4)` is 14 May.
 */
const day = (count: number) => dayjs().add(count, 'day').format('YYYY-MM-DD')

const contents = { negative_numbers: '80', refinement_numbers: '12', suit_numbers: '2', people_numbers: '2' }
const more = { ...contents, extra_refinement_per_price: '30', video_long: '15' }

/**
 * The second scene sets `work_hours` after spreading this object; placed before the spread, its
 * empty value would be overwritten.
 */
const request = {
  ...{ spu_id: 's1007', camerist_id: '100000201', bookable: '9002', work_hours: '08:00,18:00' },
  packagesList: [
    { num: 1, package_title: '双人半日', basic_price: '899', shoot_hour: '4', shoot_day: '', ...more },
    { num: 3, package_title: '四季漫游', basic_price: '2599', shoot_hour: '', shoot_day: '3', ...more },
  ],
  schedule_range: `${day(-30)},${day(300)}`,
  workdays: [0, 2, 3, 4, 5, 6],
  can_not_reserve_days: [day(4), day(9)],
  price_float_days: Object.fromEntries([5, 6, 7].map((count) => [day(count), '120'])),
}

export const group: SceneGroup = {
  title: '预订',
  scenes: [
    { name: 'BookingTimePage', view: <BookingTimePage {...request} activity_type={BookingSource.firstOrder} /> },
    {
      name: '无法预订',
      height: 300,
      view: <BookingTimePage {...request} work_hours="" activity_type={BookingSource.none} />,
    },
  ],
}
