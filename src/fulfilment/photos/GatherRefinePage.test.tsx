/*
 * Runs the page in a browser with mocked server answers and checks which taps on the confirm
 * button lead to a request. The table covers the question that customers see first, and the last
 * test covers taps during loading and after leaving the page. Both read the paths given to
 * `ApiClient.post`, so a second or a wrong request fails them too.
 */
import { NEVER } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { OrderDetail } from '@/models/OrderDetail'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { GatherRefinePage } from './GatherRefinePage'

// With `spy`, the module keeps its real code, and the tests replace just `get` and `post`.
vi.mock('@/net/ApiClient', { spy: true })

/**
 * Shared by the cases of the table. Each case is spread over it, so its own fields win.
 */
const promised = { negative_numbers: '60', refinement_numbers: '9', refund_rules: {}, total_price: '599' }
const refund = { next_status: '32', next_tm: '2026-05-09 12:00:00' }

// Two photos arrive in every case, so the counts decide: 2 chosen is complete, 3 chosen lacks one,
// and 2 unedited photos could never fill the 9 promised. The last case is complete too, but its
// pending refund brings up a question.
it.each([
  { case: 'all have come', order: { chosen_count: 2, unedited_count: 60 }, question: '' },
  {
    case: 'one is missing',
    order: { chosen_count: 3, unedited_count: 60 },
    question: '您选了3张，目前只收到精修2张。确认收片将完成订单，您支付的¥599将付给摄影师。',
  },
  {
    case: 'there were too few to choose from',
    order: { chosen_count: 2, unedited_count: 2 },
    question: '套餐含精修9张，目前只收到精修2张。',
  },
  {
    case: 'the money would be refunded without a step',
    order: { chosen_count: 2, unedited_count: 60, ...refund },
    question: '摄影师账号已停用。如不确认，您将于05月09日 12时00分收到全额退款，照片仍归您。',
  },
])('asks customers before they confirm only if that costs them money: $case', async ({ order, question }) => {
  // The pictures never arrive, so the result does not depend on loading them.
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValue(NEVER)
  const given = { order_id: '1', status: '11', camerist_id: 'deer', ...promised, ...order }
  const photos = ['a', 'b'].map((name) => ({ img_url: `photos/${name}`, name }))
  const answers: Record<string, unknown> = { '/orders/upload_refine/': photos, '/orders/one_click_up_vcr/': [] }
  // A path without an entry in `answers` gets the order itself.
  vi.mocked(ApiClient.get).mockImplementation(async (path) => new ApiResponse('90', { data: answers[path] ?? given }))
  // The reset clears the calls of the previous case, which would otherwise count in the checks
  // below.
  const post = vi.mocked(ApiClient.post).mockReset().mockResolvedValue(new ApiResponse('0'))
  startTestPage()
  await render(<GatherRefinePage order={OrderDetail.of(given)} />)
  await page.getByRole('button', { name: '确认', exact: true }).click()
  if (question) {
    await expect.element(page.getByRole('dialog')).toHaveTextContent(question)
    // The open question must hold the request back until it is answered.
    expect(post).not.toHaveBeenCalled()
    await page.getByRole('button', { name: '确定' }).click()
  }
  await expect.poll(() => post.mock.calls.map(([path]) => path)).toEqual(['/orders/confirm_refine_signal/'])
})

it('confirms nothing once the customer has left the page, and loads the choice once for two taps', async () => {
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValue(NEVER)
  // Other servers do not send the number of chosen photos with the order.
  const given = { order_id: '1', status: '11', camerist_id: 'deer', total_price: '599' }
  const photos = [{ img_url: 'photos/a', name: 'a' }]
  const answers: Record<string, unknown> = { '/orders/upload_refine/': photos, '/orders/one_click_up_vcr/': [] }
  // One function for each held request, in the order of arrival. Calling it lets that answer
  // through.
  const choices: (() => void)[] = []
  vi.mocked(ApiClient.get).mockImplementation(async (path) => {
    // Holds back only the choice, so the test decides whether it arrives before or after the page
    // is left.
    if (path === '/orders/get_to_be_refines/') await new Promise<void>((answer) => choices.push(answer))
    return new ApiResponse('90', { data: answers[path] ?? given })
  })
  const post = vi.mocked(ApiClient.post).mockReset().mockResolvedValue(new ApiResponse('0'))
  startTestPage()
  await render(<GatherRefinePage order={OrderDetail.of(given)} />)
  const confirm = page.getByRole('button', { name: '确认', exact: true })
  await confirm.click()
  // The first tap is still waiting for the choice, so this one must not load it again.
  await confirm.click()
  expect(choices).toHaveLength(1)
  navigator.push(RouteTable.searchPage)
  // The answer comes while another page is on top. Going back afterwards must not revive that
  // confirmation.
  choices[0]?.()
  navigator.pop()
  await confirm.click()
  // The abandoned attempt must not block the button: a new tap loads the choice again.
  expect(choices).toHaveLength(2)
  expect(post).not.toHaveBeenCalled()
  choices[1]?.()
  await expect.poll(() => post.mock.calls.map(([path]) => path)).toEqual(['/orders/confirm_refine_signal/'])
})
