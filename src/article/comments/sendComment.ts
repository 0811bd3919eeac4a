import type { FeedEntry } from '@/models/entries/FeedEntry'
import { showToast } from '@/platform/showToast'
import { FilterType, SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { commentDraft, type Writing } from './commentDraft'
import { countComments } from './countComments'
import { postComment } from './postComment'

/** The comments counted so far: one that was sent twice counts once. Some servers number them anew for each entry and each floor. */
const counted = new Set<string>()

/** Posts a comment, and shows the result on whatever page is open by then. The draft stays until the comment has arrived. */
export async function sendComment(entry: FeedEntry, writing: Writing) {
  await SensitiveWordFilter.prepare()
  if (SensitiveWordFilter.check(writing.comment, { prefix: '评论' }) !== FilterType.pass) return
  const { id: nid, type: nid_type, username, nickname } = entry
  const { to_user = username, to_user_nickname = nickname } = writing
  const posted = await postComment({ ...writing, nid, nid_type, to_user, to_user_nickname })
  if (typeof posted === 'string') return showToast(posted)
  commentDraft.forget(nid, writing.comment)
  const place = [nid, posted.floor_id, posted.sub_floor_id].join(' ')
  if (!counted.has(place)) countComments(entry, 1)
  counted.add(place)
  showToast('发布评论成功')
}
