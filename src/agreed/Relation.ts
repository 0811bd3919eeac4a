/** What another account is to a user. The values are bits, and are added up. */
export const Relation = {
  /** The user has sent a friend request. */
  asked: 1,
  /** The other account has sent the user a friend request. The request is open as long as no other bit is set. */
  hasAsked: 2,
  friends: 3,
  /** They have, or had, an order together. */
  order: 4,
  /** They wrote to each other. */
  wrote: 32,
  /** They wrote to each other, and the other account is 官方客服. */
  helpDesk: 48,
  /** The user follows the other account. */
  followed: 64,
  follower: 128,
  /** The user's own account. */
  self: 256,
  group: 512,
  /** Known from a group only. */
  member: 1024,
} as const
