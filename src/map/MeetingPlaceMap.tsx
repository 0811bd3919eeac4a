import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './MeetingPlaceMap.module.css'
import { readPlace } from './readPlace'

interface MeetingPlaceMapProps {
  name?: string
  address?: string
  /** Longitude first. Unreadable: there is nothing to open. */
  lal?: string
}

/** Where a shoot begins. A tap shows it on the map. */
export function MeetingPlaceMap({ name = '', address = '', lal }: MeetingPlaceMapProps) {
  const place = readPlace(lal)
  const texts = (
    <>
      <Text size={15} color={colors.dark} weight="medium">
        {name}
      </Text>
      <Text size={12} color={colors.secondary}>
        {address}
      </Text>
    </>
  )
  if (!place) return <div className={styles.place}>{texts}</div>
  const { latitude, longitude } = place
  return (
    <DebouncedTapArea
      className={styles.place}
      onTap={() => navigator.push(RouteTable.showMapPage, { name, address, city: '', latitude, longitude })}
    >
      <span className={styles.map}>
        <Streets />
        <img src={AppImages.assemblePoint} alt="" className={styles.pin} />
      </span>
      {texts}
    </DebouncedTapArea>
  )
}

/** No real ones: a quiet ground for the pin. */
function Streets() {
  return (
    <svg viewBox="0 0 343 185" preserveAspectRatio="xMidYMid slice" className={styles.streets} aria-hidden="true">
      <path className={styles.water} d="M0 128c46-14 74 8 112 22s62 20 84 35H0z" />
      <path className={styles.park} d="M236 0h107v58c-34 14-76 8-94-12-10-12-14-28-13-46z" />
      <path
        className={styles.lanes}
        d="M52 0l24 110M118 0l10 80M0 44l238 14M176 185l14-130M240 185l-22-74 125-22M292 185l-12-84"
      />
      <path className={styles.roads} d="M0 92c70-2 118 8 172 12s110-18 171-52M196 0c-8 60-2 124 34 185" />
    </svg>
  )
}
