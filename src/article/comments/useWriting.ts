import { useState } from 'react'
import { oneAtATime } from '@/core/oneAtATime'
import { useEvent } from '@/core/useEvent'
import { AppGlobals } from '@/models/AppGlobals'
import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { showToast } from '@/platform/showToast'
import { CommentPostedEvent } from './CommentAreaBloc'
import { commentDraft, type Writing } from './commentDraft'
import { sendComment } from './sendComment'

const answerTo = ({ floor_id, from_user, nickname }: CommentItem) => ({
  floor_id,
  to_user: from_user,
  to_user_nickname: nickname,
})

/**
 * What is being written under an entry, or within one of its floors. Whom it answers belongs to the text: it holds until the text
 * was sent, or the field is left empty.
 */
export function useWriting(entry: FeedEntry, floor?: CommentItem) {
  const blank: Writing = { comment: '', ...(floor && answerTo(floor)) }
  const [writing, setWriting] = useState(() => {
    const draft = commentDraft.read(entry.id)
    return draft && (!floor || draft.floor_id === floor.floor_id) ? draft : blank
  })
  const [isSending, setSending] = useState(false)
  const [run] = useState(oneAtATime)

  const change = (part: Partial<Writing>) => {
    const changed = { ...writing, ...part }
    setWriting(changed)
    commentDraft.write(entry.id, changed)
  }

  // Also that of another page: its field may hold the same draft.
  useEvent(CommentPostedEvent, ({ nid, comment: { comment, floor_id, sub_floor_id } }) => {
    const isThis = nid === entry.id && comment === writing.comment.trim()
    if (isThis && writing.floor_id === (sub_floor_id && floor_id)) setWriting(blank)
  })

  return {
    writing,
    isSending,
    type: (comment: string) => change({ comment }),
    answer: (comment: CommentItem) => change(answerTo(comment)),
    leave: () => writing.comment.trim() || setWriting(blank),

    send: () =>
      run(async () => {
        if (!AppGlobals.currentUser) return showToast('抱歉，您需要登录才能发表评论!')
        closeKeyboard()
        const comment = writing.comment.trim()
        if (!comment) return
        setSending(true)
        await sendComment(entry, { ...writing, comment })
        setSending(false)
      }),
  }
}
