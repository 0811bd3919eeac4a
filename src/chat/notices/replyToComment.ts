import { CommentAreaBloc, CommentAreaEvent } from '@/article/comments/CommentAreaBloc'
import { ListState, ValueState } from '@/core/bloc/states'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { CommentNotice } from '@/im/database/NoticeMessageRecord'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import { FilterType, SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'

/** Answers a comment where somebody reads of it. */
export async function replyToComment({ nid, nid_type, from_username, from_nickname, floor_id }: CommentNotice) {
  const comment = await navigator.push(RouteTable.inputTextPage)
  if (typeof comment !== 'string' || !comment.trim()) return
  if (SensitiveWordFilter.check(comment, { prefix: '评论' }) !== FilterType.pass) return
  StatusDialog.show({ text: '评论中...', state: LoadState.loading })
  const area = new CommentAreaBloc()
  const reply = {
    comment,
    to_user: from_username,
    to_user_nickname: from_nickname,
    floor_id: Number(floor_id) || undefined,
  }
  await area.add(new CommentAreaEvent({ nid, nid_type, ...reply }))
  const { state } = area
  const reason = state instanceof ValueState ? String(state.value) : '评论失败'
  StatusDialog.close(
    state instanceof ListState
      ? { text: '评论成功', state: LoadState.completed }
      : { text: reason, state: LoadState.failed },
  )
}
