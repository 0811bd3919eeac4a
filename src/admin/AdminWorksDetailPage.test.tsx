/*
 * Runs the detail page of a work in a browser, with the answers of `ApiClient.delete` scripted.
 * The tests check three things together: which deletions are sent, how many `WorksChangedEvent`s
 * fire, and whether the page closes. `open` prepares a page underneath, the answers and the event
 * counter; each test calls `end` to drop its subscription.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { eventBus, WorksChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { WorksItem } from '@/models/entries/WorksItem'
import { ImageItem } from '@/models/ImageItem'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { AdminWorksDetailPage } from './AdminWorksDetailPage'

/**
 * Two pictures are the least that shows both cases: a deletion that leaves a picture, and one that
 * leaves none.
 */
const pictures = ['a.jpg', 'b.jpg'].map((img_url) => ImageItem.of({ img_url, width: 300, height: 200 }))
const work = WorksItem.of({ id: 'w1', title: '湖边', imgs: pictures })

// Takes the spy off `ApiClient.delete`, so that the next test starts with its own answers.
afterEach(() => vi.restoreAllMocks())

/** Opens the work over another page, and answers its deletions one after the other. */
async function open(...answers: string[]) {
  startTestPage()
  // Gives the navigator one page to pop. The detail page is rendered directly and not pushed, so
  // `canPop` turns false as soon as it asks to be closed.
  navigator.push(RouteTable.adminWorksPage, { title: '', userModel: {} as never })
  const send = vi.spyOn(ApiClient, 'delete')
  // Each call of `delete` uses up one answer, in order. The text is the server's message, which
  // the last test expects to see for `Answer.gone` only.
  for (const ret of answers) send.mockResolvedValueOnce(new ApiResponse(ret, {}, '无匹配数据'))
  await render(<AdminWorksDetailPage entry={work} />)
  const told = vi.fn()
  const subscription = eventBus.on(WorksChangedEvent).subscribe(told)
  return { send, told, end: () => subscription.unsubscribe() }
}

const deleteFirst = async () => {
  // Without `exact`, the name would also match 删除图片 and 删除作品, as names are matched by substring.
  const confirm = page.getByRole('button', { name: '删除', exact: true })
  // Wait until the last question has disappeared.
  await expect.element(confirm).not.toBeInTheDocument()
  await page.getByRole('button', { name: '删除图片' }).first().click()
  await confirm.click()
}

it('deletes a work with its last picture, and fires an event for each deletion', async () => {
  // Three answers for two taps: picture a, picture b, and then the work itself, which is deleted
  // without another question.
  const { send, told, end } = await open('90', '90', '90')
  await deleteFirst()
  await expect.element(page.getByRole('button', { name: '删除图片' })).toBeVisible()
  await deleteFirst()
  await vi.waitFor(() => expect(navigator.canPop).toBe(false))
  expect(send.mock.calls.map(([, params]) => params)).toEqual([
    { vio_type: 'image', img_url: 'a.jpg' },
    { vio_type: 'image', img_url: 'b.jpg' },
    { vio_type: 'works', works_id: 'w1' },
  ])
  expect(told).toHaveBeenCalledTimes(3)
  end()
})

it('makes the list load anew when the user leaves by the top bar', async () => {
  const { told, end } = await open()
  await page.getByRole('button', { name: '返回' }).click()
  // One event although nothing was deleted: the back button fires it in every case.
  expect([navigator.canPop, told.mock.calls.length]).toEqual([false, 1])
  end()
})

it.each([
  [Answer.gone, '无匹配数据'],
  ['0', '图片删除失败,请重试'],
])('keeps a picture that was not deleted: %s', async (ret, text) => {
  const { told, end } = await open(ret)
  await deleteFirst()
  await expect.element(page.getByRole('alert')).toHaveTextContent(text)
  // Both pictures are still there, so the failed deletion never reached the body's `onDone`.
  expect(page.getByRole('button', { name: '删除图片' }).elements()).toHaveLength(2)
  expect(told).not.toHaveBeenCalled()
  end()
})
