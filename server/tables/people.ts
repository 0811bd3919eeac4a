import type { ApplicationStatus } from '../../src/agreed/ApplicationStatus.ts'
import type { Picture } from './pictures.ts'

export interface Account {
  username: string
  nickname: string
  /** Address of the avatar. */
  photo: string
  location: string
  mobile: string
  /** `salt:hash`; empty while there is none. */
  password: string
  isPhotographer: boolean
  isStaff: boolean
  isBanned: boolean
  bannedAt?: number
  certifiedAt?: number
  createdAt: number
  /** The IP address of the last login, which can only be compared: see `sealAddress`. */
  lastAddress?: string
  realName: string
  email: string
  /** `1993-05-20` */
  birth: string
  /** 0 not told, 1 male, 2 female */
  gender: string
  /** Nickname of the bound WeChat account; empty without one. */
  wechat: string
  wechatOpenid?: string
  /** The user's invitation codes; missing until the user first asks for them. */
  customerCode?: string
  photographerCode?: string
  /** The invitation code that the user came with. */
  invitedWith?: string
  onlyFansComment: boolean
  onlyFollowedMention: boolean
  hiddenFromAddressBook: boolean
}

export interface Session {
  /** SHA-256 of the token: the token itself is not stored. */
  tokenHash: string
  username: string
  lastSeen: number
}

export interface Follow {
  follower: string
  target: string
  at: number
}

/** The photographer of a day. */
export interface BestOfDay {
  /** `2026-05-02` */
  day: string
  username: string
}

/** An application to be a photographer. */
export interface Application {
  username: string
  status: (typeof ApplicationStatus)[keyof typeof ApplicationStatus]
  sentAt: number
  realName: string
  address: string
  email: string
  birth: string
  gender: string
  homepage: string
  /** Front and back of the identity card, then works. */
  pictures: Picture[]
  /** Why it was refused. */
  failText: string
  /** Id of the upload with its pictures. */
  task: string
}

/** What a user has told the service. */
export interface Feedback {
  id: string
  username: string
  /** 1 to 4 */
  kind: string
  text: string
  /** How the user can be reached. */
  contact: string
  at: number
  pictures: Picture[]
}

export const peopleTables = {
  feedbacks: (feedback: Feedback) => feedback.id,
  accounts: (account: Account) => account.username,
  sessions: (session: Session) => session.tokenHash,
  follows: (follow: Follow) => `${follow.follower} ${follow.target}`,
  bestOfDays: (best: BestOfDay) => best.day,
  applications: (application: Application) => application.username,
}
