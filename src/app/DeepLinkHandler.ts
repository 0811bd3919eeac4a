import { BookingSource } from '@/agreed/BookingSource'
import { entryKinds } from '@/agreed/entryKinds'
import { linkKinds } from '@/agreed/linkKinds'
import { requireLogin } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { showUserHome } from '@/people/openUserHome'
import { directSaleRecord } from '@/works/directSaleRecord'
import { openEntry } from '@/works/openEntry'
import { openSeries, recommendedBy } from '@/works/openSeries'

/** Opens the subject of a shared link. A link of an unknown kind, or without an id, opens nothing. */
export const DeepLinkHandler = {
  /**
   * Opens the link that launched the app. It stays in the address bar until the main page opens, even across a login, and is then removed,
   * so that it opens only once.
   */
  start() {
    const { search } = window.location
    if (!search) return
    navigator.clearAddress()
    DeepLinkHandler.handleLink(new URLSearchParams(search))
  },

  /** Reads the query of a shared link: the user who shared it (`u`), the kind (`t`), the id of the subject (`d`), and its owner (`c`). */
  handleLink(query: URLSearchParams) {
    const [shareUser = '', kind = '', nid = '', owner = ''] = ['u', 't', 'd', 'c'].map((key) => query.get(key) ?? '')
    switch (kind) {
      case linkKinds.work:
      case linkKinds.guestPiece:
        openEntry({ nid, nid_type: entryKinds.work, shareUser })
        break
      case linkKinds.recommendedWork:
      case linkKinds.recommendedGuestPiece:
        openEntry({ nid, nid_type: entryKinds.work, shareUser, shareKind: 'recommended' })
        break
      case linkKinds.article:
      case linkKinds.story:
      case linkKinds.circle:
        openEntry({ nid, nid_type: kind })
        break
      case linkKinds.series:
        if (nid) openSeries(nid, recommendedBy(shareUser))
        else openSeller(owner)
        break
      case linkKinds.directSale:
        if (nid) openSeries(nid, { activityType: BookingSource.directSale })
        else openSeller(owner)
        break
      case linkKinds.person:
        if (owner) showUserHome(owner, nid)
        break
      case linkKinds.invitation:
        openInvitation()
        break
    }
  },
}

function openInvitation() {
  const open = () => navigator.push(RouteTable.homeInvitationActivityPage, { index: 0 })
  requireLogin(open, open)
}

/** Opens the photographer of a link for direct sale. The link then counts for all series that are opened from that page. */
function openSeller(username: string) {
  if (!username) return
  Object.assign(directSaleRecord, { camerist_id: username, time: Date.now() })
  showUserHome(username)
}
