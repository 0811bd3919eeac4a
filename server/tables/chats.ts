import type { Frame } from '../chat/frame.ts'

/** What a user's phones get over the chat's socket, and what they have written themselves. */
export interface StoredFrame {
  /** Whose phones get it. */
  owner: string
  frame: Frame & { send_tm: string }
  /** Microseconds since 1970. No two frames share a time. */
  at: number
  /** The address of a picture or recording, whose bytes travel as `data`. */
  media?: string
  /** Sessions whose phone has it. */
  receivedBy: string[]
}

/** Something done for a phone, which may ask again: the answer can get lost. Kept for good, like the messages on phones. */
export interface Deed {
  /** User, command and message id. */
  id: string
  /** Missing when the answer is a frame of the user's own. */
  answer?: Frame
}

/** What two people have to do with each other, follows and orders aside. */
export interface Tie {
  /** Both user names, the lower one first. */
  pair: [string, string]
  areFriends: boolean
  /** They wrote to each other, or were friends once. */
  haveMet: boolean
  /** Who asked to be friends, and waits. */
  askedBy?: string
  /** The id under which the other one got that request. */
  requestId?: string
}

export interface Group {
  id: string
  name: string
  /** User names, the owner first. */
  members: string[]
  /** Role to user name: `role1` is the photographer. */
  roles: Record<string, string>
  orderId?: string
  /** `send_tm` of the last message. */
  lastSentAt?: string
}

export const chatTables = {
  frames: ({ owner, frame }: StoredFrame) => `${owner} ${frame.msgid}`,
  deeds: (deed: Deed) => deed.id,
  ties: (tie: Tie) => tie.pair.join(' '),
  groups: (group: Group) => group.id,
}
