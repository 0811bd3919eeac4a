/*
 * Lays out one feed entry as a card and holds the rules for what its parts open. `FeedItemCard`
 * builds the shared pieces (picture, title, tags, counts) once and then arranges them in one of
 * three orders, for stories, articles and the remaining kinds. Taps on the card end in
 * `openDetail`, which picks the target page from the class of the entry; comment and share taps
 * first pass the guest rule of `isOpenToGuests`. `EntryPicture` and `EntryTags` are exported, so
 * their own handling of a lacking cover or an empty tag list also holds outside the card.
 */
import { useId } from 'react'
import { requireLogin } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { DynamicPost } from '@/models/entries/DynamicPost'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { feedImageSize } from '@/models/ImageItem'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { SharePanel } from '@/share/SharePanel'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { TappableBox } from '@/ui/visual/TappableBox'
import { EntryAuthorRow } from './EntryAuthorRow'
import { EntryCounts } from './EntryCounts'
import styles from './FeedItemCard.module.css'
import { openCircle, showCircle } from './openCircle'
import { openSeries } from './openSeries'
import { priceText } from './priceText'

interface FeedItemCardProps {
  model: FeedEntry
  /** Without it, only a story shows its author. */
  onAvatarTap?: (username: string, nickname: string) => void
  /**
   * Handed on to the author row, so it has no effect on a card that shows no such row.
   */
  onDeleted?: () => void
}

/** Articles and series can be used without an account. */
export const isOpenToGuests = (entry: FeedEntry) => entry instanceof ArticleItem || entry instanceof SeriesDetail

/**
 * An entry of a feed; `EntryList` is a list of them. Its height is known before the picture has loaded. A tap anywhere opens the entry, but
 * an article opens only by its title, text and picture.
 */
export function FeedItemCard({ model, onAvatarTap, onDeleted }: FeedItemCardProps) {
  // Must stay above the early return: React needs the same hooks on each render, even if `model`
  // changes to or from a post that shows nothing.
  const titleId = useId()
  if (model instanceof DynamicPost) return null

  // The defaults let `onAvatarTap` receive two strings even if the entry lacks a name.
  const { username = '', nickname = '' } = model
  const isOpen = isOpenToGuests(model)
  // Runs the action at once for entries open to guests, and otherwise leaves it to `requireLogin`.
  // Both take the action as a function, so nothing may be opened or shared before `act` is called.
  const act = isOpen ? (action: () => unknown) => action() : requireLogin

  const open = () => openDetail(model, 'detail')
  const picture = <EntryPicture entry={model} />
  const title = (
    <h3 id={titleId}>
      <Text size={16} color={colors.dark} weight="medium" lines={2}>
        {model.title}
      </Text>
    </h3>
  )
  const tags = <EntryTags tags={model.circles} onTap={isOpen ? showCircle : openCircle} />
  const counts = (
    <EntryCounts
      entry={model}
      onCommentTap={() => act(() => openDetail(model, 'comment'))}
      onShareTap={() => act(() => SharePanel.share(model))}
    />
  )
  // Both boxes take their label from the heading through `titleId`. For an article the outer box
  // gets no handler and an inner box around title, summary and picture gets it instead, which
  // keeps taps on the tags and counts from opening the article.
  return (
    <article className={styles.card}>
      <TappableBox className={styles.parts} labelId={titleId} onTap={model instanceof ArticleItem ? undefined : open}>
        {(onAvatarTap || model instanceof StoryItem) && (
          <EntryAuthorRow
            entry={model}
            onAvatarTap={onAvatarTap && (() => onAvatarTap(username, nickname))}
            onDeleted={onDeleted}
          />
        )}
        {model instanceof StoryItem ? (
          <>
            {picture}
            <div className={styles.offer}>
              <Text size={15} color={colors.main} weight="medium">
                {priceText(model)}
              </Text>
              {counts}
            </div>
            {title}
            {tags}
          </>
        ) : model instanceof ArticleItem ? (
          <>
            <TappableBox className={styles.parts} labelId={titleId} onTap={open}>
              {title}
              {model.summary && (
                <Text size={14} color={colors.secondary} lines={2} lineHeight={1.5} className={styles.summary}>
                  {model.summary}
                </Text>
              )}
              {picture}
            </TappableBox>
            {tags}
            {counts}
          </>
        ) : (
          <>
            {picture}
            {title}
            {tags}
            {counts}
          </>
        )}
      </TappableBox>
    </article>
  )
}

/**
 * Tests the class of the entry, so a kind without a branch here does nothing when tapped. `from`
 * travels with the page arguments to tell a tap on the comments from one on the card; a series
 * drops it, as `openSeries` gets just the id.
 */
function openDetail(model: FeedEntry, from: 'detail' | 'comment') {
  if (model instanceof SeriesDetail) return openSeries(model.id)
  if (model instanceof ArticleItem) return navigator.push(RouteTable.articleDetailPage, { model, from })
  if (model instanceof WorksItem || model instanceof StoryItem) {
    return navigator.push(RouteTable.homeWorkStoryCommentDetailPage, { model, from })
  }
}

/** In px of the design. */
const pictureWidth = 355

/**
 * Without a cover, a `WorksItem` shows the picture for a failed upload. Other entries yield
 * `false`, which React renders as nothing, so their card closes up without a gap for the picture.
 */
export function EntryPicture({ entry }: { entry: FeedEntry }) {
  const image = entry.cover
  if (!image)
    return entry instanceof WorksItem && <img src={AppImages.uploadFailed} alt="" className={styles.missing} />
  return (
    <NetworkImageView
      address={image.img_url}
      imageType={QVImageType.nomal}
      borderRadius={10}
      fit={entry instanceof ArticleItem ? 'contain' : 'cover'}
      {...feedImageSize(image, pictureWidth)}
    />
  )
}

interface EntryTagsProps {
  tags: readonly string[]
  onTap?: (tag: string) => void
}

/**
 * An empty list renders nothing, as the label in front would otherwise stand alone.
 */
export function EntryTags({ tags, onTap = openCircle }: EntryTagsProps) {
  if (tags.length === 0) return null
  return (
    <div className={styles.tags}>
      <span>来自星球：</span>
      <TappableSpanText items={tags} prefix="#" gap size={12} color={colors.main} onTap={onTap} />
    </div>
  )
}
