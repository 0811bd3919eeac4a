import { expect, it } from 'vitest'
import { startTestServer } from '../testing.ts'

const author = '100000201'

it('changes an article that is published again with another text, because the first answer was lost', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login(author)
  const publish = (title: string) => visitor.post('/works/up_article/', { title, body: '[]', draft_id: '1' })
  const written = () => server.relations.entriesOf(author).filter((entry) => 'draftId' in entry)
  await publish('西糊')
  const [first] = written()
  server.clock.advance(1000)
  await publish('西湖')
  expect(written()).toMatchObject([{ id: first?.id, publishedAt: first?.publishedAt, title: '西湖' }])
})
