/*
 * Runs `openOrder` on a table of statuses, as the customer, as the photographer and from the lists
 * of albums. The mocks of the navigator and of both `offerDelivery` functions write to one
 * variable, so pushed pages and dialogs compare alike.
 */
import { expect, it, vi } from 'vitest'
import { navigator } from '@/core/navigator'
import { OrderDetail } from '@/models/OrderDetail'
import { ApiClient } from '@/net/ApiClient'
import { offerDelivery, showSentOffline } from './offerDelivery'
import { openOrder } from './openOrder'

// Vitest hoists this above the imports. `openOrder` puts both functions into a table as it loads,
// so they must be mocks by then.
vi.mock('./offerDelivery', () => ({ offerDelivery: vi.fn(), showSentOffline: vi.fn() }))

const [detail, choice, wishes] = ['/customerPlanDetailPage', '/customerSelectPicPage', '/cameramanStayTruingPage']
const [delivery, refund, nothing] = ['/gatherPicchatPageturesPage', '/refundSchedulePage', undefined]

// Status 6 gives the photographer the dialog but opens nothing from albums: there
// `photographerSteps` is passed over, and `albumPages` has no row for it.
it.each`
  statuses         | asCustomer  | asPhotographer | fromAlbums
  ${'1 3 5'}       | ${detail}   | ${detail}      | ${nothing}
  ${'6'}           | ${detail}   | ${'offer'}     | ${nothing}
  ${'12'}          | ${detail}   | ${'notice'}    | ${nothing}
  ${'8'}           | ${choice}   | ${choice}      | ${choice}
  ${'10'}          | ${wishes}   | ${wishes}      | ${wishes}
  ${'11'}          | ${delivery} | ${delivery}    | ${delivery}
  ${'13 14 15 16'} | ${detail}   | ${delivery}    | ${delivery}
  ${'20 new'}      | ${detail}   | ${detail}      | ${nothing}
  ${'31 33'}       | ${refund}   | ${detail}      | ${nothing}
  ${'32 34'}       | ${detail}   | ${detail}      | ${delivery}
`('opens an order in $statuses for either side', ({ statuses, asCustomer, asPhotographer, fromAlbums }) => {
  let page: string | undefined
  vi.spyOn(navigator, 'push').mockImplementation(async (name) => {
    page = name
  })
  vi.mocked(offerDelivery).mockImplementation(() => {
    page = 'offer'
  })
  vi.mocked(showSentOffline).mockImplementation(() => {
    page = 'notice'
  })
  const opened = (username: string, status: string, options?: { fromAlbums: boolean }) => {
    // Without this reset, a call that opens nothing would return the page of the call before.
    page = undefined
    vi.spyOn(ApiClient, 'currentUsername').mockReturnValue(username)
    openOrder(OrderDetail.of({ order_id: '1', camerist_id: '201', consumer_id: '301', status }), options)
    return page
  }
  for (const status of statuses.split(' ')) {
    // From albums the side makes no difference, so the customer's name will do.
    const pages = [opened('301', status), opened('201', status), opened('301', status, { fromAlbums: true })]
    expect(pages, status).toEqual([asCustomer, asPhotographer, fromAlbums])
  }
})
