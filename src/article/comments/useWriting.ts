import { useEffect, useEffectEvent, useState } from 'react'
import { CommentGoneEvent } from '@/core/eventBus'
import { oneAtATime } from '@/core/oneAtATime'
import { useEvent } from '@/core/useEvent'
import { nextMessageId } from '@/im/messageId'
import { AppGlobals } from '@/models/AppGlobals'
import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { showToast } from '@/platform/showToast'
import { useIsOnTop } from '@/ui/visual/AppPageRoute'
import { commentDraft, type Writing } from './commentDraft'
import { CommentPostedEvent } from './postComment'
import { sendComment } from './sendComment'

const answerTo = ({ floor_id, from_user, nickname }: CommentItem) => ({
  floor_id,
  to_user: from_user,
  to_user_nickname: nickname,
})

/** Addresses the author of the entry. */
const unaddressed = { floor_id: undefined, to_user: undefined, to_user_nickname: undefined }

/**
 * The text that the user is writing below an entry, or below one of its top-level comments (`floor`). A reply keeps its addressee until
 * the user leaves the field or, once it was sent, until it has arrived.
 */
export function useWriting(entry: FeedEntry, floor?: CommentItem) {
  const blank: Writing = { comment: '', ...(floor && answerTo(floor)) }
  const readDraft = () => {
    const draft = commentDraft.read(entry.id)
    return draft && (!floor || draft.floor_id === floor.floor_id) ? draft : undefined
  }
  const [writing, setWriting] = useState(() => readDraft() ?? blank)
  const [isSending, setSending] = useState(false)
  /** The addressee of the next text, chosen while the last one is still being sent to its own addressee. */
  const [next, setNext] = useState<Partial<Writing>>()
  const [run] = useState(oneAtATime)

  const change = (part: Partial<Writing>) => {
    const changed = { ...writing, ...part }
    setWriting(changed)
    commentDraft.write(entry.id, changed)
  }

  // A reply that was begun on the entry's page may be finished on the page of its top-level comment, and the other way round.
  const isOnTop = useIsOnTop()
  const takeDraft = useEffectEvent(() => {
    const draft = readDraft()
    if (draft && (!writing.comment || draft.floor_id === writing.floor_id)) setWriting(draft)
  })
  useEffect(() => {
    if (isOnTop) takeDraft()
  }, [isOnTop])
  useEvent(CommentPostedEvent, ({ nid, comment: { comment, floor_id, sub_floor_id } }) => {
    if (nid !== entry.id || writing.floor_id !== (sub_floor_id && floor_id)) return
    const wasFinishedThere = !isOnTop && sub_floor_id !== undefined
    if (wasFinishedThere || comment === writing.comment.trim()) setWriting({ ...blank, ...next })
  })

  // The top-level comment was deleted: an unsent reply to it becomes a comment on the entry.
  useEvent(CommentGoneEvent, ({ floorId, replyId }) => {
    if (replyId !== undefined || writing.floor_id !== floorId) return
    if (writing.comment) change(unaddressed)
    else setWriting(blank)
  })

  return {
    writing,
    isSending,
    type: (comment: string) => change({ comment }),
    answer: (comment: CommentItem) => (isSending ? setNext(answerTo(comment)) : change(answerTo(comment))),
    leave() {
      setNext(undefined)
      if (!writing.comment.trim()) setWriting(blank)
      else if (!writing.sending) change({ ...unaddressed, ...blank, comment: writing.comment })
    },

    send: () =>
      run(async () => {
        if (!AppGlobals.currentUser) return showToast('抱歉，您需要登录才能发表评论!')
        closeKeyboard()
        const comment = writing.comment.trim()
        if (!comment) return
        setSending(true)
        const { sending = nextMessageId() } = writing
        change({ sending })
        await sendComment(entry, { ...writing, comment, sending })
        setSending(false)
        setNext(undefined)
      }),
  }
}
