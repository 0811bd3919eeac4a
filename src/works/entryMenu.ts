import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { ArticleItem } from '@/models/entries/ArticleItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { colors } from '@/ui/colors'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'

export const isOwnEntry = ({ username }: FeedEntry) =>
  AppGlobals.currentUser !== undefined && AppGlobals.currentUser.username === username

/** Own series have no menu. */
export const hasEntryMenu = (entry: FeedEntry) => !isOwnEntry(entry) || entry.canBeDeleted

/** The menu of an entry: delete an own one, hide or report another user's. */
export function showEntryMenu(entry: FeedEntry, onDeleted?: () => void) {
  if (isOwnEntry(entry)) {
    ActionSheet.showOptions([{ title: '删除', titleColor: colors.red }], () => deleteEntry(entry, onDeleted))
    return
  }
  ActionSheet.showOptions([{ title: '不感兴趣' }, { title: '投诉' }], (index) => {
    if (index === 0) hideEntry(entry)
    else
      navigator.push(RouteTable.homeComplaintPage, { ...menuIds(entry), type: entry.type, toUserName: entry.username })
  })
}

async function deleteEntry(entry: FeedEntry, onDeleted?: () => void) {
  // The list moves up after it: a second tap at the same place would delete the next entry.
  LoadingDialog.show()
  const response = await sendDeletion(entry)
  LoadingDialog.hide()
  if (response.ok) onDeleted?.()
  else showToast(response.reasonOr(response.ret === Answer.notBothRated ? '双方互评后才可以删除哟~' : '操作失败'))
}

function sendDeletion(entry: FeedEntry) {
  if (entry instanceof StoryItem) return ApiClient.delete('/comments/consumer_feedback/', { story_id: entry.id })
  if (entry instanceof ArticleItem) return ApiClient.delete('/works/up_article/', { article_id: entry.id })
  const isOwnPiece = entry instanceof WorksItem && entry.works_type === '0'
  return ApiClient.delete(isOwnPiece ? '/works/up_works/' : '/works/up_guest_works/', { works_id: entry.id })
}

/** For a story, `nid` is the id of its series: that is how the server's interface has it. Its own id is `story_id`. */
const menuIds = (entry: FeedEntry) =>
  entry instanceof StoryItem ? { nid: entry.spu_id, story_id: entry.id } : { nid: entry.id }

/** The entry stays in the feeds until they load again. */
async function hideEntry(entry: FeedEntry) {
  const { nid, ...besides } = menuIds(entry)
  const response = await ApiClient.post('/main/unlike/', { nid, type: entry.type, ...besides })
  showToast(response.ok ? '操作成功' : response.reasonOr('操作失败'))
}
