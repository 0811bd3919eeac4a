import type { Frame } from '../chat/frame.ts'

/** What somebody has written, or the server has to tell: kept once, however many get it. */
export interface Message {
  id: string
  /** Without the id and time that each mailbox gives. */
  frame: { ctrl: string; [key: string]: unknown }
  /** The address of a picture or recording, whose bytes travel as `data`. */
  media?: string
}

/** A message in the mailbox of one of those who get it. */
export interface Letter {
  /** Whose phones get it. */
  owner: string
  /** How his phones know it. */
  msgid: string
  messageId: string
  /** Microseconds since 1970. No two letters share a time. */
  at: number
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
  messages: (message: Message) => message.id,
  letters: ({ owner, msgid }: Letter) => `${owner} ${msgid}`,
  deeds: (deed: Deed) => deed.id,
  ties: (tie: Tie) => tie.pair.join(' '),
  groups: (group: Group) => group.id,
}

/** Nothing bounds how much people write: it stays on disk. By which fields it is looked up there. */
export const chatLookups = {
  messages: [['media']],
  letters: [['owner', 'at'], ['messageId', 'owner'], ['at']],
  deeds: [],
} satisfies { [name in keyof typeof chatTables]?: string[][] }
