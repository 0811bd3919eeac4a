/*
 * Lays out the head of an entry: avatar, name, a line below it and the controls at the end. What
 * stands there depends on the kind of entry, on whether it is the viewer's own, and on what the
 * caller passes. A caller can replace the line below the name or all of the controls; otherwise
 * `onCard` writes the line, and the buttons for following, booking and the menu are chosen here.
 */
import type { ReactNode } from 'react'
import { requireLogin } from '@/auth/requireLogin'
import { formatTimeAgo } from '@/core/DateUtil'
import { useSubject } from '@/core/useSubject'
import { AppGlobals } from '@/models/AppGlobals'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { FollowButton } from '@/people/FollowButton'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { InfoListTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './EntryAuthorRow.module.css'
import { hasEntryMenu, isOwnEntry, showEntryMenu } from './entryMenu'
import { openSeries } from './openSeries'

interface EntryAuthorRowProps {
  entry: FeedEntry
  onAvatarTap?: () => void
  onDeleted?: () => void
  /** Replaces time and place, which cards show. */
  subtitle?: string
  /** Replaces the buttons that cards have: following, booking, the menu. */
  action?: ReactNode
  className?: string
}

/** The author of an entry, with time and place, and buttons to follow or book and for the menu. */
export function EntryAuthorRow(props: EntryAuthorRowProps) {
  // The default for `subtitle` applies only if it is undefined, so an empty string from the caller
  // leaves the line blank instead of bringing back time and place.
  const { entry, onAvatarTap, onDeleted, action, className = styles.author, subtitle = onCard(entry) } = props
  const { nickname } = entry
  const isOwn = isOwnEntry(entry)
  // Own entries show the avatar from the current user, not the one in their record, so a changed
  // picture appears at once. The hook also runs for entries of others, because React needs the
  // same hooks in each render.
  const ownFace = useSubject(AppGlobals.user, (user) => user?.photo_url)
  // Without `onDeleted`, the list would go on showing a deleted story.
  const hasMenu = hasEntryMenu(entry) && (onDeleted !== undefined || !(entry instanceof StoryItem))
  // An `action` of null counts as given and leaves the end of the row empty; only undefined brings
  // the buttons. A series gets the booking button unless it is the viewer's own, and other kinds
  // get `FollowButton`. The menu asks for a login before it opens, so a guest sees its button too.
  return (
    <InfoListTile
      className={className}
      leading={
        <DebouncedTapArea data-small aria-label={nickname} disabled={!onAvatarTap} onTap={onAvatarTap}>
          <NetworkImageView
            address={isOwn ? ownFace : entry.photo}
            imageType={QVImageType.head_circle_100}
            width={36}
          />
        </DebouncedTapArea>
      }
      title={
        <Text size={14} color={colors.dark} weight="medium" lines={1}>
          {nickname}
        </Text>
      }
      subtitle={subtitle}
      trailing={
        action === undefined ? (
          <>
            {entry instanceof SeriesDetail ? !isOwn && <BookButton series={entry} /> : <FollowButton user={entry} />}
            {hasMenu && (
              <DebouncedTapArea
                data-small
                className={styles.menu}
                aria-label="更多"
                onTap={() => requireLogin(() => showEntryMenu(entry, onDeleted))}
              >
                <img src={AppImages.userCenterShare} alt="" />
              </DebouncedTapArea>
            )}
          </>
        ) : (
          action
        )
      }
    />
  )
}

/**
 * Hands on only the id of the series, not the record that the card holds.
 */
const BookButton = ({ series }: { series: SeriesDetail }) => (
  <PillButton outlined width={56} height={24} size={11} onTap={() => openSeries(series.id)}>
    预约
  </PillButton>
)

/** 3天前 来自杭州市断桥. */
export const timeAndPlace = ({ time, place = '' }: FeedEntry) => `${formatTimeAgo(time)} 来自${place}`

/** Without a place, only cards of works leave out 来自. */
const onCard = (entry: FeedEntry) =>
  entry instanceof WorksItem && !entry.place ? formatTimeAgo(entry.time) : timeAndPlace(entry)
