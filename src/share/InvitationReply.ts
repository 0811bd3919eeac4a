import {
  DecodeError,
  type FieldReader,
  fromKeys,
  ifFitting,
  listOf,
  record,
  recordOf,
  text,
} from '@/models/decodeRecord'

const flag: FieldReader<boolean> = (value) => {
  if (typeof value === 'boolean') return value
  throw new DecodeError('true or false expected')
}

/** A user who has joined with this user's code. */
export class InvitationRecord extends recordOf({
  nickname: text,
  /** When the friend registered, or the photographer was certified. */
  since: fromKeys(text, 'register_tm', 'register_success_tm'),
  /** Whether a first order was completed. */
  attended: flag,
  order_money: text,
  /** The reward that the signed-in user got for it. */
  share_money: text,
}) {}

const guests = ifFitting(listOf(record(InvitationRecord)))

/** The state of the user's invitations and rewards. */
export class InvitationReply extends recordOf({
  my_camerist_code: text,
  my_consumer_code: text,
  cover: text,
  /** The number of the activity, for links. */
  num: text,
  /** What can be withdrawn, of both activities. */
  total_bill_cnt: text,
  /** The signed-in user was invited as a photographer, too, and has sold enough for the reward. */
  camerist_ac_over: flag,
  money_cnt: text,
  camerist_list: guests,
  consumer_list: guests,
}) {}
