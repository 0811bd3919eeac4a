import { requireLogin } from '@/auth/requireLogin'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { formatTimeAgo } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { FollowButton } from '@/home/FollowButton'
import { LikeBloc } from '@/home/LikeBloc'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { DynamicPost } from '@/models/entries/DynamicPost'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import { feedImageSize } from '@/models/ImageItem'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { colors } from '@/ui/colors'
import { InfoListTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { LikeIcon } from '@/ui/visual/LikeIcon'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './FeedItemCard.module.css'
import { openSeries } from './openSeries'

/** In px of the design. */
const pictureWidth = 355

interface FeedItemCardProps {
  model: FeedEntry
  /** Without it, the card does not show its author. */
  onAvatarTap?: (username: string, nickname: string) => void
  /** 2: the entry has been deleted, and leaves its list. */
  onResult?: (result: number) => void
}

/** An entry of a feed. Its height does not depend on the picture's arrival. */
export function FeedItemCard({ model, onAvatarTap }: FeedItemCardProps) {
  const like = useOwned(() => new LikeBloc())
  useBlocState(like)
  if (model instanceof DynamicPost) return null

  const { username = '', nickname = '', photo, imgs } = model
  const { title } = model as WorksItem
  const picture = imgs?.[0]
  const open = () => {
    if (model instanceof SeriesDetail) return openSeries(model.id)
    const page = model instanceof ArticleItem ? RouteTable.articleDetailPage : RouteTable.homeWorkStoryCommentDetailPage
    return navigator.push(page, { model, like_bloc: like, from: 'detail' })
  }
  return (
    <article className={styles.card}>
      {onAvatarTap && (
        <InfoListTile
          className={styles.author}
          leading={
            <DebouncedTapArea data-small aria-label={nickname} onTap={() => onAvatarTap(username, nickname)}>
              <NetworkImageView address={photo} imageType={QVImageType.head_circle_100} width={36} />
            </DebouncedTapArea>
          }
          title={nickname}
          subtitle={formatTimeAgo(publishedAt(model))}
          trailing={<FollowButton user={model} />}
        />
      )}
      <DebouncedTapArea className={styles.body} aria-label={title} onTap={open}>
        {picture && (
          <NetworkImageView
            address={picture.img_url}
            imageType={QVImageType.nomal}
            borderRadius={10}
            {...feedImageSize(picture, pictureWidth)}
          />
        )}
      </DebouncedTapArea>
      <div className={styles.caption}>
        <Text size={15} color={colors.dark} weight="medium" lines={2}>
          {title}
        </Text>
        <LikeIcon
          liked={model.do_thumb_up === '1'}
          count={model.liked_cnt}
          onTap={() => requireLogin(() => like.isIdle && like.like(model))}
        />
      </div>
    </article>
  )
}

const publishedAt = (entry: FeedEntry) =>
  entry instanceof StoryItem ? entry.create_datetime : (entry as WorksItem).upload_tm
