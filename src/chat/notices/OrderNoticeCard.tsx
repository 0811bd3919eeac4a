/*
 * Shows notices about orders and messages from the staff as `NoticeRow`s, both marked as read
 * through `markSystemNoticesRead`. An order notice opens its order when tapped and has the words
 * that call for action coloured, chosen by the stage that its `type` stands for. An official
 * notice opens nothing: a tap just marks it.
 */
import { rowOfStage, type SomeStages } from '@/agreed/OrderStatus'
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import type { OfficialNotice, SystemNotice } from '@/im/database/NoticeMessageRecord'
import { openOrderCard } from '@/orders/openOrderCard'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { NoticeRow } from './NoticeRow'
import styles from './OrderNoticeCard.module.css'

/** The words in a notice that call the user to act, by the stage of the order. */
const calls: SomeStages<string> = {
  choice: '点击进入选片',
  refining: '点击进入精修',
  receipt: '点击确认收片',
  rating: '点击进入评价',
}

const markRead = (msgid: string | undefined) => InteractionNoticeDao.markSystemNoticesRead(msgid)

const Logo = () => <img className={styles.logo} src={AppImages.quovixnestLogo} alt="" />

/** An order that waits for the user. */
export function OrderNoticeCard({ notice }: { notice: SystemNotice }) {
  const { type = '', content = '', img, tm, readflag, order_id, msgid } = notice
  // Marks the notice once `openOrderCard` has settled and ignores its result, so a notice is read
  // even if the order could not be opened. Reminders in `NoticesTab` differ: they stay unread
  // then.
  const open = async () => {
    await openOrderCard(order_id, type)
    if (readflag !== 1) await markRead(msgid)
  }
  return (
    <NoticeRow
      leading={img ? <NetworkImageView address={img} imageType={QVImageType.head_circle} width={30} /> : <Logo />}
      title={<Call text={content} call={rowOfStage(calls, type)} />}
      time={tm}
      timeSize={10}
      readflag={readflag}
      onTap={open}
    />
  )
}

/**
 * Cuts the text around the call to colour it apart. '照片已上传，点击进入选片' becomes '照片已上传，' and the call;
 * the empty rest is filtered out. If the text lacks the call, `split` returns it whole and the
 * call is added at the end.
 */
function Call({ text, call }: { text: string; call?: string }) {
  if (!call) return <Text size={13}>{text}</Text>
  const [before = '', ...after] = text.split(call)
  const words = [before, call, ...after].filter(Boolean)
  // Runs parallel to `words`, one colour for each, so it has to be built after the filtering.
  const itemColors = words.map((word) => (word === call ? colors.main : colors.text))
  return <TappableSpanText items={words} itemColors={itemColors} size={13} gap />
}

/** A message from the staff, or about an activity. */
export function OfficialNoticeItem({ notice }: { notice: OfficialNotice }) {
  const { content, tm, readflag, msgid } = notice
  return (
    <NoticeRow
      leading={<Logo />}
      title={<Text size={13}>{content}</Text>}
      time={tm}
      timeSize={10}
      readflag={readflag}
      onTap={() => readflag !== 1 && markRead(msgid)}
    />
  )
}
