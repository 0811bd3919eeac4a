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
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { bookingTerms } from './bookingTerms'
import { CenterApi } from './CenterApi'
import { settleSource } from './directSaleRecord'
import { editSeries } from './editSeries'
import type { Recommendation } from './openSeries'
import type { SeriesPageData } from './SeriesPageBloc'

/** Why the page of a series is open: to book it, or as a preview from its editor, to which it leads back. */
export type GoodDetailType = 'Order' | 'Publish' | 'Edit'

export interface Visit extends Recommendation {
  goodDetailType: GoodDetailType
  activityType: BookingSource
}

const offSaleText = '请先上架该摄影服务再进行编辑'

/** The actions of the buttons on a series' page. */
export function seriesActions({ detail, user, images, isFirstOrder }: SeriesPageData, visit: Visit) {
  const isOwn = user.username !== undefined && user.username === AppGlobals.currentUser?.username
  const isOffSale = detail.is_online === '1'
  const { activityType, share_user } = visit

  /**
   * The page may not know yet whether the user has a right to the first-order discount. If that cannot be learned now either, it is claimed:
   * the server grants it to first orders only.
   */
  const findSource = async () => {
    if (isFirstOrder !== undefined) return activityType
    const { camerist_id, spu_id = '' } = detail
    const isFirst = (await new CenterApi().checkFirstOrder(spu_id)) ?? true
    return settleSource({ ...visit, camerist_id, isFirstOrder: isFirst })
  }

  const book = () => {
    if (isOwn) return showToast('您不能预定自己的摄影服务')
    if (isOffSale) return showToast('该摄影服务已下架')
    requireLogin(() =>
      openOnAnswer('booking', findSource, (activity_type) =>
        navigator.push(RouteTable.choosePackagePage, { ...bookingTerms(detail), activity_type, share_user }),
      ),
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
