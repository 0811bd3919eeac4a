import { recordOf, text } from './decodeRecord'

/** A chat partner or a group. */
export class ChatConversation extends recordOf({ username: text, nickname: text }) {}
