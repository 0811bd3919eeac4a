/*
 * Sends one draft three times, each with another title, to show when `publishEntry` changes the
 * entry and when it adds one.
 */
import { expect, it } from 'vitest'
import { day, minute } from '../clock.ts'
import { startTestServer } from '../testing.ts'

const author = '100000201'

it('changes an article that is corrected and sent again because the answer was lost, but not days later', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login(author)
  const publish = (title: string) => visitor.post('/works/up_article/', { title, body: '[]', draft_id: '1' })
  const written = () => server.relations.entriesOf(author).filter((entry) => 'draftId' in entry)
  await publish('西糊')
  const [first] = written()
  server.clock.advance(minute)
  await publish('西湖')
  expect(written()).toMatchObject([{ id: first?.id, publishedAt: first?.publishedAt, title: '西湖' }])
  // The first entry is now older than the ten minutes of `sentAgain`, so the same `draft_id` no
  // longer makes the new title a correction.
  server.clock.advance(day)
  await publish('断桥')
  expect(written()).toMatchObject([{ title: '西湖' }, { title: '断桥' }])
})
