/*
 * Takes a reply to a comment from the input page to the server. The text passes the word filter
 * before it is posted, under a loading dialog that closes with the outcome. The draft is kept by
 * entry and is dropped only after a successful post, so a failed or blocked reply can be taken up
 * again.
 */
import { commentDraft } from '@/article/comments/commentDraft'
import { recountComments } from '@/article/comments/countComments'
import { type CommentRequest, postComment } from '@/article/comments/postComment'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { CommentNotice } from '@/im/database/NoticeMessageRecord'
import { nextMessageId } from '@/im/messageId'
import { type LoadingMessage, LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import { FilterType, SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'

async function post(request: CommentRequest): Promise<LoadingMessage> {
  // A string is the message of a failure; anything else means that the comment was posted.
  const posted = await postComment(request)
  if (typeof posted === 'string') return { text: posted, state: LoadState.failed }
  const { nid, nid_type, comment } = request
  commentDraft.forget(nid, comment.trim())
  recountComments(nid, nid_type)
  return { text: '评论成功', state: LoadState.completed }
}

/** Answers a comment from its notice. Until the server has the text, it is kept as a draft, like those written below the entry. */
export async function replyToComment({ nid, nid_type, from_username, from_nickname, floor_id }: CommentNotice) {
  // Also serves to compare with the draft, so `floor_id` has to be a number: '7' becomes 7, while
  // a missing or zero floor becomes undefined.
  const reply = {
    to_user: from_username,
    to_user_nickname: from_nickname,
    floor_id: Number(floor_id) || undefined,
  }
  const draft = commentDraft.read(nid)
  const isSame = draft?.to_user === reply.to_user && draft?.floor_id === reply.floor_id
  // A draft for another person or floor is not offered here. A matching one also brings back its
  // `sending` id, so a second try goes out under the same id as the first.
  const { comment: text, sending = nextMessageId() } = (isSame && draft) || {}
  const onChange = (comment: string) => commentDraft.write(nid, { ...reply, comment, sending })
  const comment = await navigator.push(RouteTable.inputTextPage, { text, onChange })
  // Leaving the page without a text, or with blanks only, sends nothing.
  if (typeof comment !== 'string' || !comment.trim()) return
  await SensitiveWordFilter.prepare()
  if (SensitiveWordFilter.check(comment, { prefix: '评论' }) !== FilterType.pass) return
  StatusDialog.show({ text: '评论中...', state: LoadState.loading })
  // The argument is awaited first, so the loading dialog stays until `post` has its result.
  StatusDialog.close(await post({ nid, nid_type, ...reply, comment, sending }))
}
