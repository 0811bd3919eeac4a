import { DecodeError, type FieldReader, fromKeys, listOf, record, recordOf, text } from '@/models/decodeRecord'

const flag: FieldReader<boolean> = (value) => {
  if (typeof value === 'boolean') return value
  throw new DecodeError('true or false expected')
}

/** Somebody who came with the user's code. */
export class InvitationRecord extends recordOf({
  nickname: text,
  /** Since when a friend has his account, or a photographer his certificate. */
  since: fromKeys(text, 'register_tm', 'register_success_tm'),
  /** Whether a shoot has been brought to its end. */
  attended: flag,
  order_money: text,
  /** What it has earned the user. */
  share_money: text,
}) {}

const guests = listOf(record(InvitationRecord))

/** How the user's invitations stand. */
export class InvitationReply extends recordOf({
  my_camerist_code: text,
  my_consumer_code: text,
  cover: text,
  /** The number of the activity, for links. */
  num: text,
  /** What can be withdrawn, of both activities. */
  total_bill_cnt: text,
  /** He was invited as a photographer himself, and has sold for as much as that takes. */
  camerist_ac_over: flag,
  money_cnt: text,
  camerist_list: guests,
  consumer_list: guests,
}) {}
