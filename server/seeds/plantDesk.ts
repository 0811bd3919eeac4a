/*
 * Fills the staff's pages with feedback and daily visitor figures. The accounts must be planted
 * first: feedback takes its contact from them, and a visit counts only if its account existed by
 * then.
 */
import { day, dayText } from '../clock.ts'
import { Chance } from '../drawing/chance.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import { photoName } from '../drawing/photoNames.ts'
import type { Garden } from './garden.ts'
import { quietUsername } from './plantPeople.ts'

const feedbacks: [username: string, kind: string, text: string, daysAgo: number, pictures: number][] = [
  ['100000303', '2', '希望日历可以左右滑，现在翻到下个月要点好几次。', 6.2, 0],
  ['100000302', '1', '上传九张照片时偶尔会停在最后一张，重新打开后又好了。', 4.6, 2],
  ['100000305', '3', '约的摄影师迟到了一个小时，也没有提前说，希望平台可以提醒他们。', 3.1, 1],
  ['100000304', '4', '周末拍的照片特别好看，谢谢你们！', 1.4, 0],
  ['100000201', '2', '云选片里能不能按客户名字排序？订单多的时候不好找。', 0.3, 0],
]

/**
 * Each feedback has nine numbers to itself, so up to nine pictures never collide. The second one,
 * with two pictures, uses 9110 and 9111.
 */
const firstPhoto = 9101
const visitedDays = 60

/** Demo data for the staff: feedback of users, and visitor figures of the last two months. */
export function plantDesk({ store, now, ids }: Garden) {
  const { accounts } = store.tables
  feedbacks.forEach(([username, kind, text, daysAgo, count], index) => {
    const at = now - daysAgo * day
    const pictures = Array.from({ length: count }, (_, place) =>
      demoPicture(photoName(firstPhoto + index * 9 + place), at),
    )
    const contact = accounts.get(username)?.mobile ?? ''
    store.tables.feedbacks.put({ id: ids.next('f'), username, kind, text, contact, at, pictures })
  })

  // Its own random sequence, so that the other demo data stay the same.
  const chance = new Chance('visits')
  // Runs from 60 days ago to yesterday; today gets no figures from here.
  for (let back = visitedDays; back > 0; back--) {
    const at = now - back * day
    const date = dayText(at)
    const count = chance.whole(90, 170)
    const guests = Array.from({ length: count }, () => quietUsername(chance.whole(0, 3000)))
    // The same guest may be drawn twice, which the set removes. An unknown account counts as
    // created now and drops out.
    const came = new Set(guests.filter((username) => (accounts.get(username)?.createdAt ?? now) < at))
    for (const username of came) store.tables.visits.put({ day: date, username })
    store.tables.visitDays.put({
      day: date,
      views: came.size * chance.whole(9, 16),
      opens: came.size * 2 + chance.whole(0, 40),
    })
  }
}
