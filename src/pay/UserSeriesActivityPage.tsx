/*
 * Loads a single summary of direct sales and builds a promotional page from it: figures that lead
 * to the list of orders, fixed texts, and a button that shares the user's own link. The bloc goes
 * to `RecordPage`, which hands the loaded record to `DirectSaleView`, so the views below it take a
 * summary and load nothing themselves.
 */
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { AppGlobals } from '@/models/AppGlobals'
import { record } from '@/models/decodeRecord'
import { UserProfile } from '@/models/UserProfile'
import { fetchRecord } from '@/net/fetchRecord'
import { DirectSaleSummary, shortAmount } from '@/share/DirectSaleSummary'
import { directSaleSections } from '@/share/directSaleTexts'
import { SharePanel } from '@/share/SharePanel'
import { AppImages } from '@/ui/AppImages'
import { FloatingBack } from '@/ui/bars/FloatingBack'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RecordPage } from '@/ui/visual/RecordPage'
import { DirectSaleOrdersPage } from './DirectSaleOrdersPage'
import styles from './UserSeriesActivityPage.module.css'

/** Advertises direct sales: photographers pay no commission for orders from their own link. Shows what that has saved. */
export function UserSeriesActivityPage() {
  // The bloc gets the request as a function, not as a running promise, so the bloc decides when to
  // load.
  const bloc = useOwned(
    () => new RecordBloc(() => fetchRecord('/activity/a2_free_charges/', record(DirectSaleSummary))),
  )
  return (
    <div className={styles.page}>
      <RecordPage bloc={bloc} buildContent={(summary) => <DirectSaleView summary={summary} />} />
      <FloatingBack />
    </div>
  )
}

/** Shares the photographer's page as a direct-sale link. */
function shareOwnPage() {
  // Without a signed-in user, the empty object leaves all three fields undefined instead of
  // throwing. The fields go into a new object, so `shareKind` does not end up on the current user.
  const { username, nickname, photo_url } = AppGlobals.currentUser ?? {}
  SharePanel.share(UserProfile.of({ username, nickname, photo_url, shareKind: 'directSale' }))
}

/**
 * The first item decides the look of a whole section: with a name it becomes cards, without one
 * bars. A section should therefore name all of its items or none. Titles serve as React keys, as
 * do the texts within a section, so neither may repeat there.
 */
const DirectSaleView = ({ summary }: { summary: DirectSaleSummary }) => (
  <div className={styles.content}>
    <img className={styles.head} src={AppImages.freeActivityHead} alt="免佣直销" />
    <p className={styles.condition}>*免佣渠道不参与其他平台优惠活动</p>
    <FigureCard summary={summary} />
    <main className={styles.ground}>
      <p className={styles.promise}>{'增加好评  订单飙升  提升排行'}</p>
      <h1>直销0佣金 交易有保障</h1>
      {directSaleSections.map(({ title, items }) => (
        <section key={title}>
          <h2>{title}</h2>
          <ul className={items[0]?.[0] ? styles.cards : styles.bars}>
            {items.map(([name, text]) => (
              <li key={text}>
                {name && <h3>{name}</h3>}
                <p>{text}</p>
              </li>
            ))}
          </ul>
        </section>
      ))}
      <small>本活动最终解释权归Quovix所有</small>
    </main>
    <footer className={styles.share}>
      <DebouncedTapArea onTap={shareOwnPage}>
        <img src={AppImages.freeActivityBtn} alt="分享我的直销链接" />
      </DebouncedTapArea>
    </footer>
  </div>
)

/**
 * The whole card is one tap area. The count is shown as it comes, while both amounts pass through
 * `shortAmount` and get their ¥ from `Figure`.
 */
const FigureCard = ({ summary }: { summary: DirectSaleSummary }) => (
  <DebouncedTapArea className={styles.figures} onTap={() => navigator.pushPage(<DirectSaleOrdersPage />)}>
    <Figure label="免佣订单">{summary.fc_order_cnt}</Figure>
    <Figure label="减免总额" isMoney>
      {shortAmount(summary.savedCommission)}
    </Figure>
    <Figure label="累积收入" isMoney>
      {shortAmount(summary.fc_order_total_price)}
    </Figure>
    <span className={styles.more}>
      <img src={AppImages.nextWhite} alt="" />
      明细
    </span>
  </DebouncedTapArea>
)

interface FigureProps {
  label: string
  isMoney?: boolean
  /**
   * If undefined, only the label remains, with a bare ¥ above it for money.
   */
  children: string | undefined
}

const Figure = ({ label, isMoney = false, children }: FigureProps) => (
  <span className={styles.figure}>
    <strong>
      {isMoney && <small>¥</small>}
      {children}
    </strong>
    {label}
  </span>
)
