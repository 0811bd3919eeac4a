export interface Like {
  username: string
  /** Id of an entry or a comment. */
  target: string
  at: number
}

/** An entry that a user does not want to see in feeds. */
export interface Dislike {
  username: string
  entryId: string
}

export interface Comment {
  /** Top-level comments (floors) and replies share one sequence. */
  id: number
  entryId: string
  /** For a reply: the top-level comment that it is below. */
  floorId?: number
  from: string
  to: string
  text: string
  at: number
  /** An id from the phone: tells a repeated request from a new comment with the same text. */
  sending?: string
}

/** One opening of a share page, counted once for a visitor and day. */
export interface Share {
  entryId: string
  visitor: string
  /** `2026-05-02` */
  day: string
}

/** A user's complaint about an entry. A new one replaces the last one. */
export interface Complaint {
  username: string
  entryId: string
  /** Numbers of the reasons, 1 to 8. */
  reasons: string[]
  text: string
  at: number
}

export const reactionTables = {
  complaints: ({ username, entryId }: Complaint) => `${username} ${entryId}`,
  likes: (like: Like) => `${like.username} ${like.target}`,
  dislikes: (dislike: Dislike) => `${dislike.username} ${dislike.entryId}`,
  comments: (comment: Comment) => String(comment.id),
  shares: (share: Share) => `${share.entryId} ${share.visitor} ${share.day}`,
}
