/*
 * Draws the photographer behind a story as a card with name, place, rank, avatar and three
 * figures. Everything comes from the story, apart from the category name, and each missing value
 * has a fallback, so an empty story still gives a complete card.
 */
import type { StoryItem } from '@/models/entries/StoryItem'
import { openUserHome } from '@/people/openUserHome'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './CameristCategoryRankCard.module.css'

interface CameristCategoryRankCardProps {
  story: StoryItem
  /** The name of the category that the story's series belongs to. */
  category?: string
}

/** The photographer of a story: avatar, rank and figures. */
export function CameristCategoryRankCard({ story, category = '' }: CameristCategoryRankCardProps) {
  const { camerist_id, camerist_nickname, camerist_photo, spu_limit, rank_num, score } = story
  // Missing parts are dropped before joining, so a city without a province gets no leading blank,
  // and a story without either gives an empty text.
  const place = [spu_limit?.provinceName, spu_limit?.cityName].filter(Boolean).join(' ')
  // The keys are the labels on the card, shown in this order. The score 4.86 becomes 4.9. Empty
  // strings count as missing too, which is why the fallbacks use || and not ??.
  const figures = {
    综合评分: score ? Number(score).toFixed(1) : '0',
    月预定: story.spu_monthly || '0',
    粉丝: story.fans_cnt || '0',
  }
  // A rank that is missing, zero or not a number reads as unranked; rank 3 reads 第3名.
  return (
    <section className={styles.card}>
      <div className={styles.person}>
        <Text size={13} weight="medium" lines={1}>
          {camerist_nickname}
        </Text>
        <Text size={8} lines={1}>
          {place}
        </Text>
        <Text size={8} lines={1}>
          {`${category} ${Number(rank_num) ? `第${rank_num}名` : '暂无排名'}`}
        </Text>
      </div>
      <DebouncedTapArea
        className={styles.face}
        aria-label={camerist_nickname}
        onTap={() => openUserHome(camerist_id, camerist_nickname)}
      >
        <NetworkImageView address={camerist_photo} imageType={QVImageType.head_circle_200} width={80} />
      </DebouncedTapArea>
      <dl className={styles.figures}>
        {Object.entries(figures).map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>
              <Text size={20} color={colors.white}>
                {value}
              </Text>
            </dd>
          </div>
        ))}
      </dl>
    </section>
  )
}
