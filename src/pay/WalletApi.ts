import { AppLogger } from '@/core/AppLogger'
import { type FieldReader, mapOf, printed, record } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { PagedApi } from '@/net/PagedApi'
import { AccountBalanceInfo, CommissionInfo, CommissionPayout } from './AccountBalanceInfo'
import { BillRecord } from './BillRecord'

async function fetchRecord<Result>(path: string, read: FieldReader<Result>, query?: object) {
  const { ok, data } = await ApiClient.get(path, query)
  try {
    return ok ? read(data) : undefined
  } catch (error) {
    AppLogger.error(error, 'WalletApi')
    return undefined
  }
}

const ofInvitations = { activity_type: '1' }

/** The two purses of a user. */
export const WalletApi = {
  fetchBalance: () => fetchRecord('/usr/camerist_bill/', record(AccountBalanceInfo)),
  fetchCommission: () => fetchRecord('/activity/join_activity_v1/', record(CommissionInfo), ofInvitations),
  fetchCommissionPayout: () => fetchRecord('/activity/ac_pickup_money_v1/', record(CommissionPayout), ofInvitations),

  /** The amount as it was typed. */
  withdraw: (ori_pickup_money: string, pickup_type: string, sms_code: string) =>
    ApiClient.post('/usr/camerist_bill/', { ori_pickup_money, pickup_type, sms_code }),
}

/** Both lists come whole. */
export class WalletLists extends PagedApi {
  protected readonly lists = {
    '/usr/bill_detail/': { read: record(BillRecord) },
    '/activity/my_tickets/': { read: mapOf(printed) },
  }
}
