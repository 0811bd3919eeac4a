/** What somebody is to a user. The values are added up. */
export const Relation = {
  /** The user has asked to be friends. */
  asked: 1,
  /** He has asked the user. Exactly this value is an open request. */
  hasAsked: 2,
  friends: 3,
  /** They have, or had, an order together. */
  order: 4,
  /** They wrote to each other. */
  wrote: 32,
  /** The same with 官方客服. */
  helpDesk: 48,
  /** The user follows him. */
  followed: 64,
  follower: 128,
  /** The user himself. */
  self: 256,
  group: 512,
  /** Known from a group only. */
  member: 1024,
} as const
