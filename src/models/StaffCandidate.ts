import { decimal, recordOf, text } from './decodeRecord'

/** A user who can be mentioned, or added to the team of an order. */
export class StaffCandidate extends recordOf({
  username: text,
  nickname: text,
  score: decimal,
  photo: text,
  remark: text,
  /** "1" when the signed-in user may mention this one. */
  can_at: text,
}) {}
