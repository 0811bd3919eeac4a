/*
 * Lists the bills of direct sales, which have an address of their own but the same record type as
 * the statement of account. `IncomeRecordView` draws them: it skips bills that are not for a
 * package, and adds the commission saved.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { IncomeRecordView } from './BillListPage'
import type { BillRecord } from './BillRecord'
import { WalletLists } from './WalletApi'

/** The orders from the photographer's direct-sale link, with the commission that each has saved. */
export function DirectSaleOrdersPage() {
  const bloc = useOwned(
    () => new PagedListBloc<BillRecord>(new WalletLists(), '/activity/a2_fc_detail/', { idOf: (bill) => bill }),
  )
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="免佣订单明细" />}
      pullUpEnabled={false}
      emptyText="您还没有免佣订单~~"
      buildItem={(bill) => <IncomeRecordView bill={bill} />}
    />
  )
}
