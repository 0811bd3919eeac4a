import type { FeedEntry } from '@/models/entries/FeedEntry'
import { showToast } from '@/platform/showToast'
import { FilterType, SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { commentDraft, type Writing } from './commentDraft'
import { countComments } from './countComments'
import { postComment } from './postComment'

/** Ids of the comments counted so far: one that was sent twice counts once. */
const counted = new Set<number | undefined>()

/** Posts a comment, and shows the result on whatever page is open by then. The draft stays until the comment has arrived. */
export async function sendComment(entry: FeedEntry, writing: Writing) {
  await SensitiveWordFilter.prepare()
  if (SensitiveWordFilter.check(writing.comment, { prefix: '评论' }) !== FilterType.pass) return
  const { id: nid, type: nid_type, username, nickname } = entry
  const { to_user = username, to_user_nickname = nickname } = writing
  const posted = await postComment({ ...writing, nid, nid_type, to_user, to_user_nickname })
  if (typeof posted === 'string') return showToast(posted)
  commentDraft.forget(nid, writing.comment)
  const { floor_id, sub_floor_id = floor_id } = posted
  if (!counted.has(sub_floor_id)) countComments(entry, 1)
  counted.add(sub_floor_id)
  showToast('发布评论成功')
}
