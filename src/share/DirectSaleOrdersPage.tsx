import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { IncomeRecordView } from '@/pay/BillListPage'
import type { BillRecord } from '@/pay/BillRecord'
import { WalletLists } from '@/pay/WalletApi'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'

/** The orders that came by a photographer's own link, and the commission that each has spared him. */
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
