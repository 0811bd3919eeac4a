import type { RefObject } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { WhenNear } from '@/ui/visual/WhenNear'
import { MapWidget } from './MapWidget'
import styles from './MeetingPlaceMap.module.css'
import { readPlace } from './readPlace'

interface MeetingPlaceMapProps {
  name?: string
  address?: string
  /** "120.148732,30.242489", longitude first. If it cannot be read, there is no map, and nothing to open. */
  lal?: string
  /** The page's scroller: the map is loaded when it comes near the screen. */
  scroller: RefObject<HTMLElement | null>
  /** A low map without the address, for a page that shows it elsewhere. */
  isLow?: boolean
  /** Larger texts, for a page that is about this place alone. */
  isLarge?: boolean
  /** Called in place of opening the large map. */
  onTap?: () => void
}

/** The meeting place of a shoot, with a small map. */
export function MeetingPlaceMap({
  name = '',
  address = '',
  lal,
  scroller,
  isLow = false,
  isLarge = false,
  onTap,
}: MeetingPlaceMapProps) {
  const position = readPlace(lal)
  const texts = (
    <>
      <Text size={isLarge ? 18 : 15} color={isLarge ? colors.text : colors.dark} weight="medium">
        {name}
      </Text>
      {!isLow && (
        <Text size={isLarge ? 13 : 12} color={colors.secondary}>
          {address}
        </Text>
      )}
    </>
  )
  if (!position) return <div className={styles.place}>{texts}</div>
  const { latitude, longitude } = position
  const open = () => navigator.push(RouteTable.showMapPage, { name, address, city: '', latitude, longitude })
  return (
    <DebouncedTapArea className={styles.place} aria-label={name ? undefined : '地图'} onTap={onTap ?? open}>
      <WhenNear scroller={scroller} className={isLow ? styles.lowMap : styles.map}>
        <MapWidget key={lal} isStill initialCameraPosition={{ target: position, zoom: 11 }} marker={{ position }} />
      </WhenNear>
      {texts}
    </DebouncedTapArea>
  )
}
