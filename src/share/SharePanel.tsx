import type { Forwardable } from '@/chat/contacts/forwardCard'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

export const SharePanel = {
  /** Offers to share a record. */
  share(record: Forwardable) {
    navigator.push(RouteTable.homeShareChaterSelectPage, { sharedata: record })
  },
}
