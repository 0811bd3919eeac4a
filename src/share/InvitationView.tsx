/*
 * Draws one invitation activity from two sources: the fixed texts, steps and functions in
 * `invitationActivities`, and the server's reply. The activity itself knows which parts of the
 * reply belong to it: `codeOf` and `recordsOf` pick them, so the view needs no separate cases for
 * photographers and friends. From here the user can copy the code, send a poster through
 * `SharePanel`, or open the commission page.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import type { InvitationReply } from './InvitationReply'
import styles from './InvitationView.module.css'
import { invitationActivities } from './invitationActivities'
import { SharePanel } from './SharePanel'
import { InvitationShareInfo } from './shareContent'

interface InvitationViewProps {
  /** The index in `invitationActivities`. */
  tab: number
  reply: InvitationReply
}

/** One of the activities: its offer, its steps, and the user's results. */
export function InvitationView({ tab, reply }: InvitationViewProps) {
  const activity = invitationActivities[tab]
  // An index outside the list draws nothing. No hook is called in this component, and one added
  // below this line would run in some renders only, which React forbids.
  if (!activity) return null
  const { headline, offer, steps, shareTitle } = activity
  // A total of '117.97' makes the button read 可提现117.97元, and a reply without a total 可提现0元.
  const { cover, num, total_bill_cnt = '0' } = reply
  const code = activity.codeOf(reply)

  // The toast waits for the clipboard to report success. Without a code nothing is copied and
  // nothing is said.
  const copy = async () => {
    if (code && (await copyToClipboard(code))) showToast('已拷贝至剪切板')
  }
  // Reads the user at the time of the tap, not of the last render. If nobody is signed in, the
  // name and photo are undefined and the panel opens all the same.
  const share = () => {
    const { username, nickname, photo_url: photo } = AppGlobals.currentUser ?? {}
    SharePanel.share(InvitationShareInfo.of({ code, username, nickname, photo, title: shareTitle, cover, num, tab }))
  }
  return (
    <>
      <div className={styles.cover}>
        <NetworkImageView address={cover} imageType={QVImageType.nomal} width={375} height={261} />
        <small>*此优惠活动不与其他活动叠加。</small>
      </div>
      <header className={styles.offer}>
        <h1>{headline}</h1>
        <p>
          <Highlighted parts={offer} />
        </p>
      </header>
      <ol className={styles.steps}>
        {steps.map(({ icon, lines }) => (
          <li key={icon}>
            <img src={icon} alt="" />
            {lines.join('\n')}
          </li>
        ))}
      </ol>
      <section className={styles.actions}>
        <p className={styles.code}>
          我的邀请码:<strong>{code}</strong>
          <DebouncedTapArea data-small aria-label="拷贝邀请码" onTap={copy}>
            <img src={AppImages.inventCopy} alt="" />
          </DebouncedTapArea>
        </p>
        <PillButton width={118} height={26} onTap={share}>
          发送邀请海报
        </PillButton>
        <PillButton
          className={styles.reward}
          height={26}
          color={colors.gold}
          onTap={() => navigator.push(RouteTable.myCommissionPage, { title: '我的佣金' })}
        >
          可提现{total_bill_cnt}元
        </PillButton>
      </section>
      <InvitationRecords records={activity.recordsOf(reply)} />
    </>
  )
}

/**
 * The rows hold no state of their own, so keys by place do no harm when a new reply shifts the
 * entries.
 */
const InvitationRecords = ({ records }: { records: [string, string?, string?][] }) => (
  <section className={styles.records}>
    <h2>我的邀请及奖励</h2>
    {records.map((parts, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: two friends may have one name
      <p key={place}>
        <Highlighted parts={parts} />
      </p>
    ))}
  </section>
)

/** Emphasises the second part, which is the reward. */
const Highlighted = ({ parts: [before, reward, after] }: { parts: [string, string?, string?] }) => (
  <>
    {before}
    {reward && <em>{reward}</em>}
    {after}
  </>
)
