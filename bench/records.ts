/*
 * Compares the time for turning feed entries into records with the time for parsing their JSON, so
 * that the figure depends less on the speed of the machine. Two sample entries, a work and an
 * article, are repeated to make one long reply, and each round times both jobs on it.
 */
import { readFeedEntry } from '@/models/entries/readFeedEntry'

const image = {
  img_url: 'files/seed/photo-017.jpg',
  width: '1080',
  height: '1440',
  name: 'photo-017.jpg',
  hash: '9f3c2a71',
  size: '284113',
  upload_time: '2026-05-02 10:12:33',
}

const common = {
  username: '100000201',
  nickname: '林见鹿',
  photo: 'files/seed/face-201.jpg',
  liked_cnt: '328',
  commented_cnt: '14',
  shared_cnt: '9',
  collected_cnt: '0',
  do_focus: '0',
  do_thumb_up: '0',
  is_deleted: '0',
  at_friend: { '100000301': '小鱼' },
  tags: ['日系', '西湖'],
  place_name: '杭州市断桥',
  place_lal: '120.148732,30.242489',
  upload_tm: '2026-05-02 10:12:33',
}

const work = {
  ...common,
  type: '1',
  works_id: 'w2041',
  works_type: '0',
  camerist_id: '100000201',
  title: '五月的风',
  text: '傍晚六点的北山街。',
  relate_id: 's1007',
  relate_title: '杭州西湖日系胶片写真',
  category: '1001',
  make_tm: '2026-05-02 10:12:00',
  imgs: Array(5).fill(image),
}

const article = {
  ...common,
  type: '3',
  article_id: 'a4006',
  title: '第一次约拍要准备什么',
  body: JSON.stringify([
    { content: '先想清楚想留下什么。' },
    { imgs: ['files/seed/photo-044.jpg'] },
    { subtitle: '服装' },
  ]),
  imgs: [image],
}

/**
 * Only synchronous work is measured: a promise returned by `run` would not be awaited.
 */
function milliseconds(run: () => unknown): number {
  const start = performance.now()
  run()
  return performance.now() - start
}

/**
 * Sorts the given array in place. Of 30 values it takes index 15, the upper of the two in the
 * middle.
 */
const median = (values: number[]) => values.sort((one, other) => one - other)[values.length >> 1] as number

/** How much longer than parsing their JSON it takes to turn 1,000 feed entries into records. */
export function benchRecords() {
  // 500 pairs flattened give 1,000 entries, works and articles in turn. They share objects here,
  // but parsing the text makes separate ones.
  const reply = JSON.stringify(Array(500).fill([work, article]).flat())
  const rounds = Array.from({ length: 30 }, () => {
    const parsing = milliseconds(() => JSON.parse(reply))
    // Parsed once more outside the timing, so that each round reads fresh objects.
    const entries: unknown[] = JSON.parse(reply)
    return { parsing, reading: milliseconds(() => entries.map(readFeedEntry)) }
  })
  // With medians of 6 ms for reading and 2 ms for parsing, the value is 3.
  const value = median(rounds.map((round) => round.reading)) / median(rounds.map((round) => round.parsing))
  return [{ name: '1,000 feed entries read, against JSON.parse', value, limit: 5, unit: '×' }]
}
