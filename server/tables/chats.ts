import type { Frame } from '../chat/frame.ts'

/** A chat message, or a notice of the server. Stored once, however many users receive it. */
export interface Message {
  id: string
  /** Without id and time, which each user's `Letter` has. */
  frame: { ctrl: string; [key: string]: unknown }
  /** The address of a picture or recording, whose bytes travel as `data`. */
  media?: string
}

/** One user's copy of a message. */
export interface Letter {
  /** The user whose phones receive it. */
  owner: string
  /** Its id on these phones. */
  msgid: string
  messageId: string
  /** Microseconds since 1970. No two letters share a time. */
  at: number
  /** Sessions whose phones have it already. */
  receivedBy: string[]
}

/**
 * A chat command that was carried out. A phone sends it again when the answer gets lost: then it must not run twice. Kept for good, like
 * the messages on phones.
 */
export interface Deed {
  /** User, command and message id. */
  id: string
  /** Missing when the answer is a frame of the user's own. */
  answer?: Frame
}

/** How two users know each other from chats. Follows and orders are stored elsewhere. */
export interface Tie {
  /** Both user names, the lower one first. */
  pair: [string, string]
  areFriends: boolean
  /** They wrote to each other, or were friends once. */
  haveMet: boolean
  /** The user whose friend request waits for an answer. */
  askedBy?: string
  /** Id of the message with that request, in the mailbox of the other user. */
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

/** Chat tables that grow without a limit, and so stay on disk, with the fields of their indexes. */
export const chatLookups = {
  messages: [['media']],
  letters: [['owner', 'at'], ['messageId', 'owner'], ['at']],
  deeds: [],
} satisfies { [name in keyof typeof chatTables]?: string[][] }
