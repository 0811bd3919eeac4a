/*
 * Checks which fields of a profile reach whom, and that paging loses and repeats nothing, using
 * the seeded accounts of a test server.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { startTestServer } from '../testing.ts'

it('shows private fields to the user alone', async () => {
  const { visitor } = await startTestServer()
  // With neither a login nor a username there is nobody to look up.
  expect((await visitor.get('/usr/center/')).ret).toBe(Answer.noSuchUser)
  await visitor.login('100000301')
  expect((await visitor.get('/usr/center/')).data).toMatchObject({ username: '100000301', mobile: '12000000301' })
  const other = await visitor.get('/usr/center/', { username: '100000201' })
  expect(other.data.nickname).toBe('林见鹿')
  expect(other.data).not.toHaveProperty('mobile')
})

it('hands out works in pages, none twice, the last one short', async () => {
  const { visitor } = await startTestServer()
  const ids: string[] = []
  for (const begin of [0, 20, 40, 60, 80]) {
    // 73 works should fill these windows with 20, 20, 20, 13 and 0.
    const window = { range_begin: String(begin), range_end: String(begin + 20) }
    const page = await visitor.get('/usr/works_show/', { username: '100000202', ...window })
    ids.push(...page.data.map((work: { works_id: string }) => work.works_id))
  }
  expect(ids).toHaveLength(73)
  // The length alone would miss one work handed out twice in place of another.
  expect(new Set(ids).size).toBe(73)
  expect((await visitor.get('/usr/works_show/', { username: '100000306' })).data).toEqual([])
})
