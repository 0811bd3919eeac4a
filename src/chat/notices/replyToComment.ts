import { CommentAreaBloc, CommentAreaEvent } from '@/article/comments/CommentAreaBloc'
import { commentDraft } from '@/article/comments/commentDraft'
import { recountComments } from '@/article/comments/countComments'
import { ListState, ValueState } from '@/core/bloc/states'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { CommentNotice } from '@/im/database/NoticeMessageRecord'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import { FilterType, SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'

/** Answers a comment where somebody reads of it. Until it has arrived, the text is a draft like those below the entry. */
export async function replyToComment({ nid, nid_type, from_username, from_nickname, floor_id }: CommentNotice) {
  const reply = {
    to_user: from_username,
    to_user_nickname: from_nickname,
    floor_id: Number(floor_id) || undefined,
  }
  const draft = commentDraft.read(nid)
  const text = draft?.to_user === reply.to_user && draft?.floor_id === reply.floor_id ? draft?.comment : undefined
  const onChange = (comment: string) => commentDraft.write(nid, { ...reply, comment })
  const comment = await navigator.push(RouteTable.inputTextPage, { text, onChange })
  if (typeof comment !== 'string' || !comment.trim()) return
  await SensitiveWordFilter.prepare()
  if (SensitiveWordFilter.check(comment, { prefix: '评论' }) !== FilterType.pass) return
  StatusDialog.show({ text: '评论中...', state: LoadState.loading })
  const area = new CommentAreaBloc()
  await area.add(new CommentAreaEvent({ nid, nid_type, ...reply, comment }))
  const { state } = area
  if (state instanceof ListState) {
    commentDraft.forget(nid, comment.trim())
    StatusDialog.close({ text: '评论成功', state: LoadState.completed })
    recountComments(nid, nid_type)
  } else {
    const reason = state instanceof ValueState ? String(state.value) : '评论失败'
    StatusDialog.close({ text: reason, state: LoadState.failed })
  }
}
