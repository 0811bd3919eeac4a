import { decimal, fromKeys, recordOf, text } from './decodeRecord'

/** An account: the signed-in one, and every user that is shown. */
export class UserProfile extends recordOf({
  username: text,
  nickname: text,
  photo_url: fromKeys(text, 'photo_url', 'photo'),
  score: decimal,
  localType: text,
}) {}
