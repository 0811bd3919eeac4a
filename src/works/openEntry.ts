import { AppLogger } from '@/core/AppLogger'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { DecodeError } from '@/models/decodeRecord'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { CircleItem } from '@/models/entries/CircleItem'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { openSeries } from './openSeries'

interface EntryReference {
  nid: string
  /** "1" work, "3" article, "4" story, "5" series, "6" circle. */
  nid_type: string
  /** The user who shared a work. */
  shareUser?: string
  /** 2: the series of a shared work is booked as a friend's recommendation. */
  shareKind?: number
}

/** Opens an entry of which only the id is known: from a link, a forwarded card, a notice. */
export async function openEntry(entry: EntryReference) {
  const { nid, nid_type } = entry
  if (!nid) return
  if (nid_type === '5') {
    await openSeries(nid)
    return
  }
  await openOnAnswer(
    `entry ${nid}`,
    () => ApiClient.get('/works/independent_display/', { nid, nid_type }),
    ({ data }) => {
      try {
        if (!data) throw new DecodeError(`no entry ${nid}`)
        showEntry(entry, data)
      } catch (error) {
        AppLogger.error(error, 'openEntry')
        showToast('查看详情失败')
      }
    },
  )
}

function showEntry({ nid_type, shareUser, shareKind }: EntryReference, data: object) {
  if (nid_type === '6') {
    navigator.push(RouteTable.exploreCircleDetail, { model: CircleItem.fromJson(data) })
    return
  }
  // The caller may be wrong about the kind; the server is not.
  const { type = nid_type } = data as { type?: string }
  const { articleDetailPage, homeWorkStoryCommentDetailPage } = RouteTable
  if (type === '1') {
    const model = Object.assign(WorksItem.fromJson(data), { shareUser, shareKind })
    navigator.push(homeWorkStoryCommentDetailPage, { model, from: 'detail' })
  }
  if (type === '3') navigator.push(articleDetailPage, { model: ArticleItem.fromJson(data), from: 'detail' })
  if (type === '4') navigator.push(homeWorkStoryCommentDetailPage, { model: StoryItem.fromJson(data), from: 'detail' })
}
