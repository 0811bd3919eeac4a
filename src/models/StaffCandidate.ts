import { decimal, recordOf, text } from './decodeRecord'

/** Somebody to mention, or to take into the team of an order. */
export class StaffCandidate extends recordOf({
  username: text,
  nickname: text,
  score: decimal,
  photo: text,
  remark: text,
  /** "1" when the user may mention him. */
  can_at: text,
}) {}
