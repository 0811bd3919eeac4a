/*
 * Fills one account's day up to the limits of `checkPace`, then sends the same four requests
 * twice: at first each is refused, a day later each is done. The post and the work both count
 * towards the one limit of entries.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { day } from '../clock.ts'
import type { Work } from '../tables/entries.ts'
import { startTestServer } from '../testing.ts'

const photographer = '100000201'

it('limits the entries, comments and feedbacks of an account in a day, for each kind of request', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login(photographer)
  const { entries, comments, drafts, feedbacks } = server.store.tables
  const work = entries.get('w2001') as Work
  const now = server.clock.now()
  server.store.inOneGo(() => {
    drafts.put({ id: 'w1', kind: 'work', owner: photographer, changedAt: now, pictures: work.pictures })
    // The limit compares with `>=`: 500 entries at `now` already reach it, so the next one is
    // refused.
    for (let id = 0; id < 500; id++) entries.put({ ...work, id: `x${id}`, author: photographer, publishedAt: now })
    for (let id = 1e6; id < 1e6 + 2000; id++)
      comments.put({ id, entryId: work.id, from: photographer, to: work.author, text: `${id}`, at: now })
    for (let id = 0; id < 50; id++)
      feedbacks.put({
        id: `f${id}`,
        username: photographer,
        kind: '1',
        text: `${id}`,
        contact: '1',
        at: now,
        pictures: [],
      })
  })
  const write = async () => [
    (await visitor.post('/works/up_saysome/', { text: '早' })).ret,
    (await visitor.post('/works/up_works/', { works_id: 'w1' })).ret,
    (await visitor.post('/comments/comment_area/', { nid: work.id, nid_type: '1', comment: '好看' })).ret,
    (await visitor.post('/main/feedback/', { appeal_choose: '1', appeal_text: '早', appeal_mobile: '1' })).ret,
  ]
  expect(await write()).toEqual(Array(4).fill(Answer.tooManyTries))
  // Only times later than `now - day` count. The rows were written exactly a day ago, equal that
  // bound and drop out, so one step of `day` is enough.
  server.clock.advance(day)
  expect(await write()).toEqual(Array(4).fill(Answer.done))
})
