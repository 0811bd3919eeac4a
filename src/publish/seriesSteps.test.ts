/*
 * Checks one otherwise filled series twice, as an existing and as a new one, and compares the
 * titles of the steps that stop them. There are no photos, so the new series gets no further than
 * its first text section, while the existing one needs only the text there.
 */
import { expect, it } from 'vitest'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { noImages } from './SeriesPublishForm'
import { firstIncompleteStep } from './seriesSteps'

const item = {
  ...{ package_title: '轻写真', basic_price: '99', extra_refinement_per_price: '0', shoot_hour: '2' },
  ...{ negative_numbers: '9', refinement_numbers: '9', video_long: '0', suit_numbers: '1', people_numbers: '1' },
}
/**
 * The single space in `stylistic` passes, as the text sections test with `Boolean` and do not
 * trim.
 */
const series: SeriesPageRecord = {
  ...{ title: '晨雾', category: '1001', style: ['2001'], scene: '3001', service: '4001', members: [], others: [] },
  ...{ limit: { provinceName: '浙江省' }, desc: '一', stylistic: ' ', viewfinder: '三', introduce: '四' },
  ...{ packages: [item], bookable: '9000', flash: '1', schedule_range: '2026-01-01,2036-01-01', workdays: [1] },
  ...{ work_hours: '08:00,18:00', place_lal: '1,1', place_name: '断桥', place_address: '北山街', early: '5分钟' },
}

// A price of 0 stops the existing series too: the step for packages has no `isPublishable`, so
// `isComplete` decides.
it.each<[string, Partial<SeriesPageRecord>, old: string | undefined, fresh: string]>([
  ['photos that the staff have deleted', {}, undefined, '风格特点'],
  ['fewer answers than the settings ask for by now', { members: [] }, undefined, '基本信息'],
  ['a price of 0', { packages: [{ ...item, basic_price: '0' }] }, '套餐设置', '风格特点'],
  ['no text', { introduce: '' }, '自我介绍', '风格特点'],
])('asks for less in an existing series than in a new one: %s', (_, changes, old, fresh) => {
  // The cache is shared, so each row sets it anew. With `min` 1 the empty `members` is too short,
  // with 0 it is enough.
  SeriesSettingsCache.settings.members = { name: '成员', data: {}, min: changes.members ? 1 : 0 }
  const missing = [SeriesType.Edit, SeriesType.Publish].map(
    (type) => firstIncompleteStep({ ...series, ...changes }, noImages, type)?.title,
  )
  expect(missing).toEqual([old, fresh])
})
