import type { Forwardable } from '@/chat/contacts/forwardCard'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { Shareable } from './shareContent'

export const SharePanel = {
  /** Offers to share a record. */
  share(record: Shareable) {
    navigator.push(RouteTable.homeShareChaterSelectPage, { sharedata: record as Forwardable })
  },
}
