/*
 * Shows two purses, the income and the commission, each with its amount and a button that leads to
 * a withdrawal. Each page makes a bloc around its own fetch and hands it to the shared PursePage,
 * together with its withdrawal event and a function that draws the card. PursePage loads the
 * record under a new key after each such event, and under the same key when the user returns.
 */
import { type ReactNode, useState } from 'react'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { ActivityCashSubmittedEvent, CashExtractSubmittedEvent, type EventClass } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RecordPage } from '@/ui/visual/RecordPage'
import { useOnReturn } from '@/ui/visual/useIsPageSeen'
import type { AccountBalanceInfo, CommissionInfo } from './AccountBalanceInfo'
import { BillListPage } from './BillListPage'
import styles from './MyAccountPage.module.css'
import { PurseCard } from './PurseCard'
import { WalletApi } from './WalletApi'

interface PursePageProps {
  title?: string
}

/**
 * Declaration merging adds both routes to the navigator's own interface, so the keys must be the
 * route names themselves.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/myAccountPage': PursePageProps
    '/myCommissionPage': PursePageProps
  }
}

/** The photographer's income from shoots. */
export function MyAccountPage({ title = '我的账户' }: PursePageProps) {
  // The key is a number because PursePage loads the bloc by its count of withdrawals, which starts
  // at 0.
  const bloc = useOwned(() => new RecordBloc<AccountBalanceInfo, number>(WalletApi.fetchBalance))
  const bills = (
    <DebouncedTapArea data-small onTap={() => navigator.pushPage(<BillListPage />)}>
      收支明细
    </DebouncedTapArea>
  )
  return (
    <PursePage
      title={title}
      actions={bills}
      bloc={bloc}
      withdrawal={CashExtractSubmittedEvent}
      buildPurse={(model) => (
        <PurseCard label="账户余额" amount={model.money_cnt}>
          <WithdrawButton onTap={() => navigator.push(RouteTable.extractCashPage, { model })} />
        </PurseCard>
      )}
    />
  )
}

/** The user's commission from invitations. */
export function MyCommissionPage({ title = '我的佣金' }: PursePageProps) {
  // Without `actions`, this page has no link to the bills in its bar.
  const bloc = useOwned(() => new RecordBloc<CommissionInfo, number>(WalletApi.fetchCommission))
  return (
    <PursePage
      title={title}
      bloc={bloc}
      withdrawal={ActivityCashSubmittedEvent}
      buildPurse={({ total_bill_cnt }) => (
        <PurseCard label="我的佣金" amount={total_bill_cnt}>
          <WithdrawButton onTap={() => navigator.push(RouteTable.extractCommissionPage, { total_bill_cnt })} />
        </PurseCard>
      )}
    />
  )
}

/**
 * `Purse` ties the bloc to `buildPurse`: the card can only read fields of the record that this
 * bloc loads.
 */
interface PurseFrameProps<Purse extends object> {
  title: string
  actions?: ReactNode
  bloc: RecordBloc<Purse, number>
  /**
   * Must be the event of this purse's own withdrawal. With another one the key would not change,
   * and the old amount would stay until the user returns.
   */
  withdrawal: EventClass<object>
  buildPurse: (purse: Purse) => ReactNode
}

function PursePage<Purse extends object>(props: PurseFrameProps<Purse>) {
  const { title, actions, bloc, withdrawal, buildPurse } = props
  /** Counts the withdrawals, as the key of the record: after each, the amount from before must not stay until the new one is loaded. */
  const [withdrawals, setWithdrawals] = useState(0)
  // The first event turns the key from 0 to 1, and the refresh on return then uses 1 as well.
  useEvent(withdrawal, () => setWithdrawals(withdrawals + 1))
  // The staff may have refused a withdrawal, or money may have come in.
  useOnReturn(() => bloc.load(withdrawals))
  return (
    <RecordPage
      bloc={bloc}
      loadKey={withdrawals}
      buildTopBar={() => <CommonAppBar title={title} light flat backgroundColor={colors.main} actions={actions} />}
      buildContent={(purse) => <div className={styles.purse}>{buildPurse(purse)}</div>}
    />
  )
}

const WithdrawButton = ({ onTap }: { onTap: () => void }) => (
  <StyledButton width={200} height={44} size={16} onTap={onTap}>
    提现
  </StyledButton>
)
