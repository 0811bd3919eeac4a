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
  /** Longitude first. Unreadable: there is no map, and nothing to open. */
  lal?: string
  /** That of the page: the map is fetched when it comes near. */
  scroller: RefObject<HTMLElement | null>
  /** A low one, among much else: the address stands beside it. */
  isLow?: boolean
  /** The place is what the page asks for. */
  isLarge?: boolean
  /** Instead of showing the place on the large map. */
  onTap?: () => void
}

/** Where a shoot begins. */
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
