/*
 * What the server keeps, table by table. Counts, ratings and rankings are not kept: they are worked out on reading, from
 * the relations. An area adds its records here.
 */

export interface Account {
  username: string
  nickname: string
  /** Address of the face. */
  photo: string
  location: string
  mobile: string
  /** `salt:hash`; empty while there is none. */
  password: string
  isPhotographer: boolean
  isStaff: boolean
  isBanned: boolean
  certifiedAt?: number
  createdAt: number
  realName: string
  email: string
  /** `1993-05-20` */
  birth: string
  /** 0 not told, 1 male, 2 female */
  gender: string
  /** Nickname of the bound WeChat account; empty without one. */
  wechat: string
  fansMayComment: boolean
  followedMayMention: boolean
  hiddenFromAddressBook: boolean
}

export interface Session {
  /** SHA-256 of the token: the token itself is the visitor's alone. */
  tokenHash: string
  username: string
  lastSeen: number
}

export interface Follow {
  follower: string
  target: string
  at: number
}

export interface Tables {
  accounts: Account
  sessions: Session
  follows: Follow
}

export type TableName = keyof Tables

/** What tells the records of a table apart. */
export const tableKeys: { [Name in TableName]: (record: Tables[Name]) => string } = {
  accounts: (account) => account.username,
  sessions: (session) => session.tokenHash,
  follows: (follow) => `${follow.follower} ${follow.target}`,
}
