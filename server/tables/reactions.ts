export interface Like {
  username: string
  /** Id of an entry or a comment. */
  target: string
  at: number
}

/** An entry that a user does not want to see in his feeds. */
export interface Dislike {
  username: string
  entryId: string
}

export interface Comment {
  /** Floors and replies count up together. */
  id: number
  entryId: string
  /** The floor that a reply stands in. */
  floorId?: number
  from: string
  to: string
  text: string
  at: number
  /** By which its phone knows it from another one with the same words. */
  sending?: string
}

/** One opening of a share page, counted once for a visitor and day. */
export interface Share {
  entryId: string
  visitor: string
  /** `2026-05-02` */
  day: string
}

/** What a user has told the staff about an entry. The last word counts. */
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
