import type { ReactNode } from 'react'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RecordPage } from '@/ui/visual/RecordPage'
import { useOnReturn } from '@/ui/visual/useIsPageSeen'
import { BillListPage } from './BillListPage'
import styles from './MyAccountPage.module.css'
import { PurseCard } from './PurseCard'
import { WalletApi } from './WalletApi'

interface PursePageProps {
  title?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/myAccountPage': PursePageProps
    '/myCommissionPage': PursePageProps
  }
}

/** The photographer's income from shoots. */
export function MyAccountPage({ title = '我的账户' }: PursePageProps) {
  const bloc = useOwned(() => new RecordBloc(WalletApi.fetchBalance))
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
  const bloc = useOwned(() => new RecordBloc(WalletApi.fetchCommission))
  return (
    <PursePage
      title={title}
      bloc={bloc}
      buildPurse={({ total_bill_cnt }) => (
        <PurseCard label="我的佣金" amount={total_bill_cnt}>
          <WithdrawButton onTap={() => navigator.push(RouteTable.extractCommissionPage, { total_bill_cnt })} />
        </PurseCard>
      )}
    />
  )
}

interface PurseFrameProps<Purse extends object> {
  title: string
  actions?: ReactNode
  bloc: RecordBloc<Purse>
  buildPurse: (purse: Purse) => ReactNode
}

function PursePage<Purse extends object>({ title, actions, bloc, buildPurse }: PurseFrameProps<Purse>) {
  // The user may have withdrawn money, or the staff may have refused a withdrawal.
  useOnReturn(() => bloc.load())
  return (
    <RecordPage
      bloc={bloc}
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
