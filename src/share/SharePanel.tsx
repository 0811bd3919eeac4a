import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

export const SharePanel = {
  /** Offers to share a record: an entry, a circle, a user. */
  share(record: object) {
    navigator.push(RouteTable.homeShareChaterSelectPage, { sharedata: record })
  },
}
