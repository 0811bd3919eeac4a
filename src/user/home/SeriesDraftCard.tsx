/*
 * Draws the card of an unfinished series with its cover or a camera icon, its name and how far the
 * form is filled in. The whole card is one tap area, and the caller decides what a tap does.
 */
import type { SeriesProgressMark } from '@/publish/SeriesPublishForm'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './SeriesDraftCard.module.css'

/** The series that its photographer has not finished yet. */
export function SeriesDraftCard({ mark, onTap }: { mark: SeriesProgressMark; onTap: () => void }) {
  // The progress is a fraction from 0 to 1: 0.456 reads as 46% in the text. The progress element
  // gets the fraction unrounded, because its maximum is 1 by default. A missing value counts as 0.
  const { title, cover, progress = 0 } = mark
  return (
    <section className={styles.draft}>
      <h2>编辑中</h2>
      <DebouncedTapArea className={styles.card} onTap={onTap}>
        <span className={styles.cover}>
          {cover ? (
            <NetworkImageView
              address={cover}
              imageType={QVImageType.nomal}
              width={343}
              height={226}
              borderRadius={10}
            />
          ) : (
            <img src={AppImages.camera} alt="" className={styles.camera} />
          )}
        </span>
        <span className={styles.name}>{title ?? '该摄影服务暂未命名'}</span>
        <span className={styles.state}>
          <span>
            完成您的套餐发布
            <small>您目前的进度是{Math.round(progress * 100)}%</small>
          </span>
          <img src={AppImages.rightArrow} alt="" />
        </span>
        <progress value={progress} aria-label="进度" />
      </DebouncedTapArea>
    </section>
  )
}
