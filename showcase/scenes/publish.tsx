/*
 * Shows the steps of publishing a series as they look when an existing one is edited. `Step` waits
 * for the settings cache, loads `form` into `SeriesPublishForm` and only then mounts its page. The
 * confirm page stands outside this path and gets no form from here.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { SeriesType } from '@/models/SeriesType'
import { noImages, SeriesPublishForm } from '@/publish/SeriesPublishForm'
import { AddPackagesPage } from '@/publish/steps/AddPackagesPage'
import { AssembleStationPage } from '@/publish/steps/AssembleStationPage'
import { BookableCalendarPage } from '@/publish/steps/BookableCalendarPage'
import { BookingSettingsPage } from '@/publish/steps/BookingSettingsPage'
import { PublishSeriesPage } from '@/publish/steps/PublishSeriesPage'
import { QuickReserveConfirmPage } from '@/publish/steps/QuickReserveConfirmPage'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import type { SceneGroup } from '../Scene'

/**
 * The base for both packages. The second overrides the number, title, hours and price and adds
 * `shoot_day`; the rest, such as 9 refined pictures, comes from here.
 */
const item = {
  ...{ num: 1, package_title: '轻写真', shoot_hour: '2', basic_price: '599', extra_refinement_per_price: '30' },
  ...{ negative_numbers: '80', refinement_numbers: '9', video_long: '15', suit_numbers: '2', people_numbers: '1' },
}

/**
 * The inner spreads only group the fields; no key occurs twice, so their order has no effect.
 * Ranges are two values joined by a comma, and `place_lal` puts longitude before latitude.
 */
const form = {
  ...{ title: '杭州西湖日系清新写真', category: '1001', style: ['2001', '2004'], scene: '3002', service: '4003' },
  ...{ members: ['5001'], others: ['6002'], limit: { provinceName: '浙江省', cityName: '杭州市', areaName: '西湖区' } },
  packages: [
    item,
    { ...item, num: 2, package_title: '全天旅拍', shoot_hour: '', shoot_day: '1', basic_price: '1299.5' },
  ],
  ...{ schedule_range: '2026-01-01,2036-01-01', work_hours: '08:00,18:00', workdays: [1, 2, 3, 4, 5], flash: '1' },
  ...{ bookable: '9002', place_name: '断桥', place_address: '浙江省杭州市西湖区北山街', early: '10分钟' },
  place_lal: '120.148732,30.242489',
}

/** A step of a series that is being edited. */
function Step({ children }: { children: ReactNode }) {
  const [isReady, setReady] = useState(false)
  useEffect(() => {
    // The order matters: `edit` runs once the cache is ready, and `setReady` comes last, so no
    // page mounts before the form is filled.
    SeriesSettingsCache.ensure().then(() => {
      SeriesPublishForm.edit(form, noImages, () => {})
      setReady(true)
    })
  }, [])
  return isReady ? children : <SmallSpinner atOnce />
}

const series_type = SeriesType.Edit

/**
 * The page element is created at load, but it mounts only when `Step` returns it. Without `height`
 * the scene has the key with the value undefined.
 */
const step = (name: string, page: ReactNode, height?: number) => ({ name, height, view: <Step>{page}</Step> })

export const group: SceneGroup = {
  title: '发布摄影服务',
  scenes: [
    step('基本信息', <PublishSeriesPage series_type={series_type} />),
    step('套餐设置', <AddPackagesPage series_type={series_type} />, 1200),
    step('预订设置', <BookingSettingsPage series_type={series_type} />),
    step('可约日期', <BookableCalendarPage series_type={series_type} />),
    step('集合地点', <AssembleStationPage series_type={series_type} />),
    { name: 'QuickReserveConfirmPage', view: <QuickReserveConfirmPage /> },
  ],
}
