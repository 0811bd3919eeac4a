/*
 * Draws one wished-for series with its cover, title, wished day and photographer, and reports taps
 * through callbacks. Whether the series can still be booked is worked out once from its flags, and
 * that one result steers both the tap on the card and the booking button. The card changes no data
 * itself; booking and removing are left to the owner of the list.
 */
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import type { SeriesCard } from '@/models/series/SeriesCard'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './SeriesBookCard.module.css'

interface SeriesBookCardProps {
  wish: SeriesCard
  /** On the user's own list, the series can be booked and removed. */
  isOwn: boolean
  onOpen: () => void
  onAvatarTap: () => void
  onRemove: () => void
  onBook: () => void
}

/** Why the series can no longer be booked. */
function hindrance({ is_deleted, is_online }: SeriesCard): string | undefined {
  // Deletion is tested first, so a series that is both deleted and off sale is reported as
  // deleted. In the next test '1' means taken off sale, the opposite of what the field name
  // suggests.
  if (is_deleted === '1') return '该摄影服务已删除'
  return is_online === '1' ? '该摄影服务已下架' : undefined
}

/** A series on a wish list, with the day that was wished for. */
export function SeriesBookCard({ wish, isOwn, onOpen, onAvatarTap, onRemove, onBook }: SeriesBookCardProps) {
  const { title, imgs, camerist_photo, min_price, my_wish_message } = wish
  // With a reason, a tap shows it as a toast instead of opening the series, and the booking button
  // is disabled and carries the reason in place of the price. The photographer and the remove
  // button keep working.
  const reason = hindrance(wish)
  return (
    <article className={styles.card}>
      <DebouncedTapArea className={styles.series} onTap={reason ? () => showToast(reason) : onOpen}>
        {imgs?.[0] && (
          <NetworkImageView
            address={imgs[0].img_url}
            imageType={QVImageType.nomal}
            width={343}
            height={226}
            borderRadius={10}
          />
        )}
        <h3>{title}</h3>
        <p>{formatChineseDate(my_wish_message?.begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY)}</p>
      </DebouncedTapArea>
      <DebouncedTapArea data-small className={styles.photographer} aria-label="摄影师" onTap={onAvatarTap}>
        <NetworkImageView address={camerist_photo} imageType={QVImageType.head_circle} width={36} />
      </DebouncedTapArea>
      {isOwn && (
        <div className={styles.actions}>
          <StyledButton height={30} size={13} color={reason && colors.faint} enabled={!reason} onTap={onBook}>
            {reason ?? `现在预约 ￥${moneyText(min_price)}元`}
          </StyledButton>
          <DebouncedTapArea data-small aria-label="移除" onTap={onRemove}>
            <img src={AppImages.paymentFailureImage} alt="" />
          </DebouncedTapArea>
        </div>
      )}
    </article>
  )
}
