import { integer, recordOf, text } from '@/models/decodeRecord'
import { DraftStore } from '@/storage/DraftStore'
import type { CommentRequest } from './postComment'

/** An unsent comment, and the user whom it answers. Without `to_user`, that is the author of the entry. */
export type Writing = Pick<CommentRequest, 'comment' | 'to_user' | 'to_user_nickname' | 'floor_id' | 'sending'>

class StoredComment extends recordOf({
  nid: text,
  comment: text,
  to_user: text,
  to_user_nickname: text,
  floor_id: integer,
  sending: text,
}) {}

const thing = 'comment'

/** The comment typed last, as long as it has not been sent. */
export const commentDraft = {
  /** The draft, if it belongs to this entry and can be read. */
  read(nid: string | undefined): Writing | undefined {
    try {
      const { comment = '', ...draft } = StoredComment.fromJson(DraftStore.read(thing) ?? {})
      return comment && draft.nid === nid ? { ...draft, comment } : undefined
    } catch {
      return undefined
    }
  },

  write(nid: string | undefined, writing: Writing) {
    DraftStore.write(thing, writing.comment.trim() ? { ...writing, nid } : undefined)
  },

  /** Deletes the draft of a comment that was sent. A newer text, typed elsewhere since, stays. */
  forget(nid: string | undefined, comment: string) {
    if (commentDraft.read(nid)?.comment.trim() === comment) DraftStore.write(thing, undefined)
  },
}
