/*
 * Offers the ways to a meeting place as rows above a list of places, and reports the choice to the
 * page through callbacks. `found` decides between two layouts: without a search there are also the
 * row for the phone's location and the recent places, which can be cleared.
 */
import { useState } from 'react'
import type { MapPlace } from '@/platform/map/MapSearchChannel'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './PlaceChoices.module.css'
import { PlaceSearchList } from './PlaceSearchList'
import { recentPlaces } from './recentPlaces'

/**
 * An empty array still counts as a search: the list is then empty and does not fall back to the
 * recent places.
 */
interface PlaceChoicesProps {
  /** The results of a search. Undefined without one: then the recent places are shown. */
  found: MapPlace[] | undefined
  onLocate: () => void
  onMap: () => void
  onChoose: (place: MapPlace) => void
}

/** The panel over the map with all ways to choose a meeting place. */
export function PlaceChoices({ found, onLocate, onMap, onChoose }: PlaceChoicesProps) {
  // React calls `read` once, when the panel appears, and without its object, so it must not depend
  // on `this`.
  const [recent, setRecent] = useState(recentPlaces.read)
  // Empties both the stored list and the copy in the state, which would otherwise stay on the
  // screen.
  const clear = () => {
    recentPlaces.clear()
    setRecent([])
  }
  return (
    <div className={styles.panel}>
      {!found && <Way icon={AppImages.locate} name="定位当前地址" onTap={onLocate} />}
      <Way icon={AppImages.map} name="在地图上选址" onTap={onMap} />
      {!found && (
        <RowTile
          className={styles.row}
          middle={
            <Text size={13} color={colors.tertiary}>
              最近使用
            </Text>
          }
          trailing={
            <DebouncedTapArea data-small className={styles.clear} aria-label="清空最近使用" onTap={clear}>
              <img src={AppImages.searchDelete} alt="" />
            </DebouncedTapArea>
          }
        />
      )}
      <div className={styles.places}>
        <PlaceSearchList hasPins places={found ?? recent} onChoose={onChoose} />
      </div>
    </div>
  )
}

function Way({ icon, name, onTap }: { icon: string; name: string; onTap: () => void }) {
  return (
    <RowTile
      className={styles.way}
      leading={<img src={icon} alt="" className={styles.icon} />}
      middle={
        <Text size={16} color={colors.dark}>
          {name}
        </Text>
      }
      onTap={onTap}
    />
  )
}
