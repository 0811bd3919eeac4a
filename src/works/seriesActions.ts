import type { BookingSource } from '@/agreed/BookingSource'
import { requireLogin } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { chatWith } from '@/people/chatWith'
import { openUserHome } from '@/people/openUserHome'
import { showToast } from '@/platform/showToast'
import { SeriesShareContent } from '@/share/SeriesShareContent'
import { SharePanel } from '@/share/SharePanel'
import { bookingTerms } from './bookingTerms'
import { editSeries } from './editSeries'
import type { SeriesPageData } from './SeriesPageBloc'

/** Why the page of a series is open: to book it, or as a preview from its editor, to which it leads back. */
export type GoodDetailType = 'Order' | 'Publish' | 'Edit'

export interface Visit {
  goodDetailType: GoodDetailType
  activityType: BookingSource
  /** The user whose link was followed. */
  share_user: string
}

const offSaleText = '请先上架该摄影服务再进行编辑'

/** The actions of the buttons on a series' page. */
export function seriesActions({ detail, user, images }: SeriesPageData, visit: Visit) {
  const isOwn = user.username !== undefined && user.username === AppGlobals.currentUser?.username
  const isOffSale = detail.is_online === '1'
  const { activityType, share_user } = visit

  const book = () => {
    if (isOwn) return showToast('您不能预定自己的摄影服务')
    if (isOffSale) return showToast('该摄影服务已下架')
    requireLogin(() =>
      navigator.push(RouteTable.choosePackagePage, {
        ...bookingTerms(detail),
        activity_type: activityType,
        share_user,
      }),
    )
  }

  return {
    isOwn,
    book,

    /** The button in the header. If the series is off sale, it shows customers and photographer the same text. */
    bookByHeader: () => (isOffSale ? showToast(offSaleText) : book()),

    /** Only for the photographer. */
    edit() {
      // Opened from the editor: go back there. Checked first, because the original of a copy may be off sale.
      if (visit.goodDetailType === 'Edit') return navigator.pop()
      if (isOffSale) return showToast(offSaleText)
      editSeries(detail.spu_id)
    },

    chat() {
      requireLogin(() => (isOwn ? showToast('您不能与自己聊天') : chatWith(user)))
    },

    share() {
      requireLogin(() => SharePanel.share(SeriesShareContent.from(detail, user, images.cover)))
    },

    openPhotographer() {
      openUserHome(user.username, user.nickname)
    },
  }
}
