import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { CircleItem } from '@/models/entries/CircleItem'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'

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
export async function openEntry({ nid, nid_type, shareUser, shareKind }: EntryReference) {
  if (nid_type === '5') {
    navigator.push(RouteTable.seriesDetailPage, { goodDetailType: 'Order', spu_id: nid })
    return
  }
  const response = await ApiClient.get('/works/independent_display/', { nid, nid_type })
  if (!response.data) {
    showToast('查看详情失败')
    return
  }
  if (nid_type === '1') {
    const model = WorksItem.fromJson(response.data)
    model.shareUser = shareUser
    model.shareKind = shareKind
    navigator.push(RouteTable.homeWorkStoryCommentDetailPage, { model, from: 'detail' })
  }
  if (nid_type === '3') {
    navigator.push(RouteTable.articleDetailPage, { model: ArticleItem.fromJson(response.data), from: 'detail' })
  }
  if (nid_type === '4') {
    const model = StoryItem.fromJson(response.data)
    navigator.push(RouteTable.homeWorkStoryCommentDetailPage, { model, from: 'detail' })
  }
  if (nid_type === '6') {
    navigator.push(RouteTable.exploreCircleDetail, { model: CircleItem.fromJson(response.data) })
  }
}
