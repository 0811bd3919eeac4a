/*
 * Asks in a bottom sheet which WeChat account to use, and resolves to that account, to 'refused'
 * or to 'cancelled'. `askWechatConsent` opens the sheet and hands its answer function to the
 * component, which calls it from one of two buttons.
 */
import { useState } from 'react'
import type { WechatAccount } from '@/platform/wechatSdk'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { askInSheet } from '@/ui/dialogs/AppBottomSheet'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './WechatConsentSheet.module.css'

/**
 * What the buttons can answer. 'cancelled' isn't among them: `askWechatConsent` puts it in when
 * the sheet ends without an answer.
 */
type Consent = WechatAccount | 'refused'

/** Stands in for WeChat's own consent page: the user's accounts there, and the data that the app asks for. */
export const askWechatConsent = async (accounts: WechatAccount[]) =>
  (await askInSheet<Consent>('微信登录', (answer) => <WechatConsentSheet accounts={accounts} onAnswer={answer} />)) ??
  'cancelled'

interface WechatConsentSheetProps {
  accounts: WechatAccount[]
  onAnswer: (consent: Consent) => void
}

function WechatConsentSheet({ accounts, onAnswer }: WechatConsentSheetProps) {
  // The first account is selected from the start. With an empty list this is undefined, and the
  // button for consent then does nothing. The radio buttons compare objects, not ids, so the list
  // must keep the same objects while the sheet is open.
  const [chosen, setChosen] = useState(accounts[0])
  return (
    <div className={styles.sheet}>
      <p className={styles.app}>
        <img src={AppImages.quovixnestLogo} alt="" />
        Quovix 申请使用
      </p>
      <h2 className={styles.title}>你的昵称、头像、地区及性别</h2>
      {accounts.map((account) => (
        <label key={account.account} className={styles.account}>
          <NetworkImageView address={account.headimgurl} imageType={QVImageType.head_rectangle} width={40} />
          {account.nickname}
          <input type="radio" name="account" checked={account === chosen} onChange={() => setChosen(account)} />
        </label>
      ))}
      <div className={styles.buttons}>
        <StyledButton
          outlined
          width={120}
          height={40}
          size={16}
          color={colors.secondary}
          onTap={() => onAnswer('refused')}
        >
          拒绝
        </StyledButton>
        <StyledButton
          width={120}
          height={40}
          size={16}
          color="var(--color-wechat)"
          onTap={() => chosen && onAnswer(chosen)}
        >
          允许
        </StyledButton>
      </div>
    </div>
  )
}
