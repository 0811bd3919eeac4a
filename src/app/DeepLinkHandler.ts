import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { UserProfile } from '@/models/UserProfile'
import { directSaleRecord, SeriesActivityType } from '@/works/directSaleRecord'
import { openEntry } from '@/works/openEntry'

/** The share code of a link: who shared (`u`), what kind (`t`), which object (`d`), whose (`c`). */
interface ShareCode {
  u?: string
  t?: string
  d?: string
  c?: string
}

const openUser = (username = '', nickname = '') =>
  navigator.push(RouteTable.userHomePage, { model: Object.assign(new UserProfile(), { username, nickname }), from: 0 })

function openSeries(isDirectSale: boolean, { c, d }: ShareCode) {
  if (!d) {
    directSaleRecord.camerist_id = c ?? ''
    directSaleRecord.time = Date.now()
    return openUser(c)
  }
  const activity = isDirectSale ? { activityType: SeriesActivityType.Activity_2 } : {}
  return navigator.push(RouteTable.seriesDetailPage, { goodDetailType: 'Order', spu_id: d, ...activity })
}

/** Opens what a shared link leads to. An unknown kind opens nothing. */
export const DeepLinkHandler = {
  /**
   * The link that launched the app stands in the address bar. It waits there until the main page does, also across a
   * login, and then leaves: each link opens once.
   */
  async start() {
    const { search } = window.location
    if (!search) return
    navigator.clearAddress()
    await DeepLinkHandler.handleLink(new URLSearchParams(search))
  },

  async handleLink(query: URLSearchParams) {
    const code: ShareCode = Object.fromEntries(query)
    const nid = code.d ?? ''
    switch (code.t) {
      case '10':
      case '11':
        return openEntry({ nid, nid_type: '1', shareUser: code.u })
      case '90':
      case '91':
        return openEntry({ nid, nid_type: '1', shareUser: code.u, shareKind: 2 })
      case '4':
      case '6':
        return openEntry({ nid, nid_type: code.t })
      case '5':
      case '51':
        await openSeries(code.t === '51', code)
        return
      case '7':
        await openUser(code.c, code.d)
        return
      case '8':
        await navigator.push(RouteTable.homeInvitationActivityPage, { index: 0 })
        return
    }
  },
}
