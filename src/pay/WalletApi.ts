/*
 * Groups the requests for the user's money. The balance and the commission use separate paths, and
 * each is withdrawn by a post to a path that is also read here. The reads decode their answers
 * into records, while the withdrawals hand back the response itself, so the caller has to check
 * it.
 */
import { campaigns } from '@/agreed/campaigns'
import { mapOf, printed, record } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { fetchRecord } from '@/net/fetchRecord'
import { PagedApi } from '@/net/PagedApi'
import { AccountBalanceInfo, CommissionInfo, CommissionPayout } from './AccountBalanceInfo'
import { BillRecord } from './BillRecord'

/**
 * Both commission reads send this, but `withdrawCommission` does not.
 */
const ofInvitations = { activity_type: campaigns.photographers }

/** Requests for the balance and the commission, which are kept apart. */
export const WalletApi = {
  // The username is read at each call, so a change of user needs no new object.
  fetchBalance: () =>
    fetchRecord('/usr/camerist_bill/', record(AccountBalanceInfo), { username: ApiClient.currentUsername() }),
  fetchCommission: () => fetchRecord('/activity/join_activity_v1/', record(CommissionInfo), ofInvitations),
  fetchCommissionPayout: () => fetchRecord('/activity/ac_pickup_money_v1/', record(CommissionPayout), ofInvitations),

  /** `ori_pickup_money`: the amount as the user typed it. */
  withdraw: (ori_pickup_money: string, pickup_type: string, sms_code: string) =>
    ApiClient.post('/usr/camerist_bill/', { ori_pickup_money, pickup_type, sms_code }),

  /** Withdraws the whole commission. */
  withdrawCommission: (pickup_card: string, pickup_type: string, sms_code: string) =>
    ApiClient.post('/activity/ac_pickup_money_v1/', { pickup_type, pickup_card, real_name: '', sms_code }),
}

/**
 * Adds only the table of paths and decoders; the loading itself comes from `PagedApi`.
 */
export class WalletLists extends PagedApi {
  protected readonly lists = {
    '/usr/bill_detail/': { read: record(BillRecord), comesWhole: true },
    '/activity/a2_fc_detail/': { read: record(BillRecord), comesWhole: true },
    '/activity/my_tickets/': { read: mapOf(printed), comesWhole: true },
  }
}
