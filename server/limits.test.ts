/*
 * Sends each listed request twice, once with a text at its limit from `longest` and once with one
 * character more, and compares the answer codes. The limits come from the same module that the
 * test names them by, so a changed limit moves the test along with it. The rows differ only in
 * path, limit, body and expected reason; one loop at the end runs them all against a single test
 * server.
 */
import { expect, it } from 'vitest'
import { Answer } from '../src/agreed/answers.ts'
import { articleTooLong, longest, tagTooLong } from '../src/agreed/limits.ts'
import { startTestServer } from './testing.ts'

const customer = '100000301'
const photographer = '100000201'
/** One character on the screen, but four by its `length`. */
const sign = '👍🏽'

it('accepts a text of the greatest length that pages allow, and refuses a longer one', async () => {
  const { server, signIn } = await startTestServer()
  const [order] = server.relations.ordersAsCustomer(customer)
  const [series] = server.relations.entriesOf(photographer).filter(({ kind }) => kind === 'series')
  const nid = series?.id
  const title = '西湖'
  // The rows for series spread this form and change just the field under test, so that nothing
  // else varies between them.
  const form = { spu_id: nid, title, category: '1001', packages: [{ basic_price: '9', shoot_hour: '2' }] }
  const [saySomething, writeArticle, editSeries] = ['/works/up_saysome/', '/works/up_article/', '/works/up_series/']

  const cases: [path: string, limit: number, body: (text: string) => object, reason?: string][] = [
    [saySomething, longest.text, (text) => ({ text })],
    [saySomething, longest.tag, (tag) => ({ text: title, tags: [tag] }), tagTooLong],
    [writeArticle, longest.articleTitle, (text) => ({ title: text, body: '[]' })],
    [writeArticle, longest.article, (content) => ({ title, body: JSON.stringify([{ content }]) }), articleTooLong],
    ['/comments/comment_area/', longest.comment, (comment) => ({ nid, comment })],
    [
      '/orders/customer_choose_refine/',
      longest.wish,
      (requirement) => ({ choose_refine_list: [{ url: 'none', requirement }] }),
    ],
    ['/main/complain/', longest.statement, (text) => ({ nid, complain_choose: '1', complain_text: text })],
    ['/usr/identify/', longest.nickname, (nickname) => ({ nickname })],
    [editSeries, longest.seriesTitle, (text) => ({ ...form, title: text })],
    [editSeries, longest.seriesSection, (desc) => ({ ...form, desc })],
    [
      editSeries,
      longest.packageTitle,
      (text) => ({ ...form, packages: [{ ...form.packages[0], package_title: text }] }),
    ],
  ]
  const visitors = { POST: await signIn(customer), PUT: await signIn(photographer) }
  for (const [path, limit, body, reason] of cases) {
    const method = path === editSeries ? 'PUT' : 'POST'
    // A limit of 10 gives a string whose `length` is 40, so a server that counted by `length`
    // would refuse it.
    const send = (length: number) =>
      visitors[method].send(method, path, { order_id: order?.id, ...body(sign.repeat(length)) })
    // Some of these requests lack a photo, or come too late. They are refused by other codes.
    expect([path, limit, (await send(limit)).ret]).not.toEqual([path, limit, Answer.unfit])
    // Rows without a reason of their own accept any `errmsg`, as long as it is a string.
    const refusal = { ret: Answer.unfit, errmsg: reason ?? expect.any(String) }
    // Path and limit stand in both arrays so that a failure shows which row it belongs to.
    expect([path, limit, await send(limit + 1)]).toEqual([path, limit, refusal])
  }
})
