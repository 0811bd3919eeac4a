/*
 * Draws one row of a ranking from a photographer's summary. The avatar and the works share one tap
 * area that opens the photographer's home, while the follow button stands outside it and has its
 * own tap. The works and their sizes come from rankPictures.
 */
import type { CameristSummary } from '@/models/entries/CameristSummary'
import { FollowButton } from '@/people/FollowButton'
import { openUserHome } from '@/people/openUserHome'
import { colors } from '@/ui/colors'
import { InfoListTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './CameristRankRow.module.css'
import { rankPictures } from './rankPictures'

interface CameristRankRowProps {
  camerist: CameristSummary
  /** What the ranking counts. */
  measure: string
}

/** A photographer in a ranking: avatar and works, which overlap, then popularity and rank. */
export function CameristRankRow({ camerist, measure }: CameristRankRowProps) {
  // The rank gets no default, because undefined drops that part of the subtitle. With an address
  // of 杭州, the measure 星力值, a count of 88 and rank 1, it reads "杭州 星力值88 第1名".
  const { username, nickname, photo, address = '', hot_cnt = '0', rank_num } = camerist
  // Inside the loop, address means the picture's and hides the photographer's. It is also the key,
  // so the pictures of a row need different addresses.
  return (
    <article className={styles.row}>
      <DebouncedTapArea
        className={styles.pictures}
        aria-label={nickname}
        onTap={() => openUserHome(username, nickname)}
      >
        <NetworkImageView address={photo} imageType={QVImageType.camerist_top_circle} width={80} />
        {rankPictures(camerist).map(({ address, width, height }) => (
          <NetworkImageView
            key={address}
            address={address}
            imageType={QVImageType.camerist_top_nomal}
            width={width}
            height={height}
            borderRadius={10}
          />
        ))}
      </DebouncedTapArea>
      <InfoListTile
        className={styles.person}
        title={nickname}
        subtitle={
          <Text size={11} color={colors.tertiary} lines={1}>
            {`${address} ${measure}${hot_cnt}${rank_num === undefined ? '' : ` 第${rank_num}名`}`}
          </Text>
        }
        trailing={<FollowButton user={camerist} look="small" />}
      />
    </article>
  )
}
