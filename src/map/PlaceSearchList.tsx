import { attempt } from '@/core/attempt'
import type { LocationResult } from '@/platform/map/LocationResult'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import styles from './PlaceSearchList.module.css'

/** Searches for places and shows them, unless another search has begun meanwhile. `question` identifies the search. */
export const findPlaces = <Place,>(question: string, ask: () => Promise<Place[]>, show: (places: Place[]) => void) =>
  openOnAnswer(
    `places ${question}`,
    () => attempt('findPlaces', ask),
    (places) => {
      if (places) show(places)
      if (!places?.length) showToast(places ? '没有找到相关地点' : '加载失败')
    },
  )

interface PlaceSearchListProps<Place> {
  places: Place[]
  onChoose: (place: Place) => void
  /** Each row begins with a pin: for a list over a map. */
  hasPins?: boolean
}

/** Places to choose from. */
export const PlaceSearchList = <Place extends LocationResult>({
  places,
  onChoose,
  hasPins = false,
}: PlaceSearchListProps<Place>) =>
  places.map((place, index) => (
    <RowTile
      // biome-ignore lint/suspicious/noArrayIndexKey: a list comes whole, and two places may have one name
      key={index}
      className={styles.place}
      leading={hasPins && <img src={AppImages.quovixLoc} alt="" className={styles.icon} />}
      middle={
        <>
          <Text size={16} color={colors.dark} lines={1}>
            {place.title}
          </Text>
          <Text size={12} color={colors.tertiary} lines={1}>
            {place.address}
          </Text>
        </>
      }
      onTap={() => onChoose(place)}
    />
  ))
