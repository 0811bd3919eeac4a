/*
 * Runs one step for each kind of answer and checks the toast, the event and `goOn` together. The
 * response must come back as the same object, and the loading box must be gone at the end.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { Answer } from '@/agreed/answers'
import { eventBus } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ApiResponse } from '@/net/ApiClient'
import { sendStep } from './sendStep'

class Told {}

// A toast left over would be the first match in the next case, which would then read the wrong
// text.
afterEach(() => document.querySelector('[role=alert]')?.remove())

it.each([
  { answer: new ApiResponse('90'), told: '已删除', isOver: true },
  { answer: new ApiResponse(Answer.notAllowed, { errmsg: '已有订单' }, '操作失败'), told: '已有订单' },
  { answer: new ApiResponse(Answer.notAllowed, {}, '操作失败'), told: '删除失败,请重试' },
  { answer: ApiResponse.unanswered('网络未连接~'), told: '删除失败,请重试' },
  // No text: the login page has opened.
  { answer: ApiResponse.unanswered(), told: undefined },
  { answer: new ApiResponse('90'), told: '已删除', isOver: true, hasLeft: true },
])('shows $told, and goes on only after a success', async ({ answer, told, isOver = false, hasLeft = false }) => {
  startTestPage()
  navigator.push(RouteTable.securityCenterPage)
  const heard = vi.fn()
  const goOn = vi.fn()
  const subscription = eventBus.on(Told).subscribe(heard)
  const send = async () => {
    // Leaves the page while the request is under way. The toast and the event still follow, but
    // `goOn` does not, as it would act on a page that the user has left.
    if (hasLeft) navigator.push(RouteTable.securityCenterPage)
    return answer
  }
  expect(await sendStep({ send, done: '已删除', failed: '删除失败,请重试', event: new Told(), goOn })).toBe(answer)
  // Without a toast the optional chain gives undefined, which is what the case without a text
  // expects.
  expect(document.querySelector('[role=alert]')?.textContent).toBe(told)
  expect(heard).toHaveBeenCalledTimes(isOver ? 1 : 0)
  expect(goOn).toHaveBeenCalledTimes(isOver && !hasLeft ? 1 : 0)
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  subscription.unsubscribe()
})
