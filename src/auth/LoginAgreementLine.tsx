/*
 * Tells the user that logging in means consent, and links both agreements to the same protocol
 * page; the `ProtocolType` in the route arguments is what tells that page which of the two to
 * show.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ProtocolType } from '@/models/ProtocolType'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './LoginAgreementLine.module.css'

export const LoginAgreementLine = () => (
  <p className={styles.line}>
    登录Quovix代表您已同意
    <AgreementLink type={ProtocolType.User}>《用户协议》</AgreementLink>与
    <AgreementLink type={ProtocolType.Privacy}>《隐私协议》</AgreementLink>
  </p>
)

const AgreementLink = ({ type, children }: { type: ProtocolType; children: string }) => (
  <DebouncedTapArea
    data-small
    className={styles.link}
    onTap={() => navigator.push(RouteTable.protocolPage, { protocolType: type })}
  >
    {children}
  </DebouncedTapArea>
)
