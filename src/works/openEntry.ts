import { rowOf } from '@/agreed/codes'
import { type EachEntryKind, entryKinds } from '@/agreed/entryKinds'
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
import { openSeries, recommendedBy } from './openSeries'

interface EntryReference extends Pick<WorksItem, 'shareUser' | 'shareKind'> {
  nid: string
  /** One of `entryKinds`. */
  nid_type: string
}

/** Opens an entry by its id: from a link, a forwarded card or a notice. */
export async function openEntry(entry: EntryReference) {
  const { nid, nid_type, shareUser } = entry
  if (!nid) return
  if (nid_type === entryKinds.series) {
    await openSeries(nid, recommendedBy(shareUser))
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

type Opening = (data: object, entry: EntryReference) => unknown

const { articleDetailPage, homeWorkStoryCommentDetailPage, exploreCircleDetail } = RouteTable

/** Posts and comments have no page of their own. */
const openings: EachEntryKind<Opening | undefined> = {
  work(data, { shareUser, shareKind }) {
    const model = Object.assign(WorksItem.fromJson(data), { shareUser, shareKind })
    navigator.push(homeWorkStoryCommentDetailPage, { model, from: 'detail' })
  },
  post: undefined,
  article: (data) => navigator.push(articleDetailPage, { model: ArticleItem.fromJson(data), from: 'detail' }),
  story: (data) => navigator.push(homeWorkStoryCommentDetailPage, { model: StoryItem.fromJson(data), from: 'detail' }),
  series: (_, { nid, shareUser }) => openSeries(nid, recommendedBy(shareUser)),
  circle: (data) => navigator.push(exploreCircleDetail, { model: CircleItem.fromJson(data) }),
  comment: undefined,
}

function showEntry(entry: EntryReference, data: object) {
  // Go by the kind that the server sends: the caller's may be wrong.
  const { type = entry.nid_type } = data as { type?: string }
  rowOf(entryKinds, openings, type)?.(data, entry)
}
