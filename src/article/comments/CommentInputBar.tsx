import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react'
import { longest } from '@/agreed/limits'
import { useWayBack } from '@/auth/requireLogin'
import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { WorksItem } from '@/models/entries/WorksItem'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { MessageField, SendButton } from '@/ui/controls/MessageField'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { Text } from '@/ui/Text'
import { openEntry } from '@/works/openEntry'
import styles from './CommentInputBar.module.css'
import { useWriting } from './useWriting'

export interface CommentInput {
  /** Focuses the field. With `comment`, the text becomes a reply to it. */
  open: (comment?: CommentItem) => void
}

interface CommentInputBarProps {
  ref: Ref<CommentInput>
  entry: FeedEntry
  /** On the page of a top-level comment: all texts become replies below it. */
  floor?: CommentItem
  /** Buttons beside the field while it is closed. */
  children?: ReactNode
}

/** The comment field at the bottom of a page. While the user types, the page above is dimmed. */
export function CommentInputBar({ ref, entry, floor, children }: CommentInputBarProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  const [isOpen, setOpen] = useState(false)
  const { writing, isSending, type, answer, leave, send } = useWriting(entry, floor)
  useWayBack(() => {
    const { id: nid = '', type: nid_type = '' } = entry
    const { shareUser, shareKind } = entry instanceof WorksItem ? entry : {}
    openEntry({ nid, nid_type, shareUser, shareKind })
  })
  useImperativeHandle(ref, () => ({
    open(comment) {
      if (comment) answer(comment)
      field.current?.focus()
    },
  }))
  return (
    <div className={styles.bar} data-open={isOpen || undefined}>
      {isOpen && (
        <button
          type="button"
          className={styles.scrim}
          aria-label="收起键盘"
          // Keep the focus until the click: a blur would remove this layer first, and the click would hit the page below.
          onMouseDown={(event) => event.preventDefault()}
          onClick={closeKeyboard}
        />
      )}
      {isOpen && writing.floor_id !== undefined && (
        <Text size={12} lines={1} className={styles.addressee}>
          回复 @{writing.to_user_nickname}
        </Text>
      )}
      <div className={styles.row}>
        <MessageField
          ref={field}
          className={styles.field}
          value={writing.comment}
          hint="说点什么..."
          size={17}
          maximumLength={longest.comment}
          readOnly={isSending}
          onChange={type}
          onSend={send}
          onFocus={() => setOpen(true)}
          onBlur={() => {
            setOpen(false)
            // If another app comes to the front, the field loses the focus only for a while, and stays the active element.
            if (document.activeElement !== field.current) leave()
          }}
        />
        {isSending && (
          <span className={styles.sending}>
            <SmallSpinner atOnce />
          </span>
        )}
        {isOpen ? <SendButton disabled={isSending || !writing.comment.trim()} onTap={send} /> : children}
      </div>
    </div>
  )
}
