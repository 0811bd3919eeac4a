import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import styles from './PlaceLine.module.css'

/** Where an entry was made. */
export const PlaceLine = ({ place }: { place: string | undefined }) => (
  <p className={styles.place}>
    <img src={AppImages.appraiseAddress} alt="地点" />
    <Text size={12} color={colors.secondary}>
      {place || '暂无地点'}
    </Text>
  </p>
)
