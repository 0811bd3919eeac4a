import { useRef, useState } from 'react'
import { navigator } from '@/core/navigator'
import type { LocationResult } from '@/platform/map/LocationResult'
import { type MapPlace, MapSearchChannel } from '@/platform/map/MapSearchChannel'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { PlaceSearchBar } from './PlaceSearchBar'
import { findPlaces, PlaceSearchList } from './PlaceSearchList'
import styles from './PlaceSearchList.module.css'
import { useCurrentLocation } from './useCurrentLocation'

declare module '@/core/navigator' {
  interface RouteResults {
    '/addPlacePage': LocationResult
  }
}

/** Lets the user choose the place of a post, near the phone or by a search. Closes with a `LocationResult`: an empty one for no place. */
export function AddPlacePage() {
  const [city, setCity] = useState<string>()
  const [places, setPlaces] = useState<LocationResult[]>([])
  const hasSearched = useRef(false)
  const phone = useRef<LocationResult>(undefined)

  const find = (question: string, inCity: string | undefined, ask: () => Promise<MapPlace[]>) =>
    findPlaces(question, ask, (found) =>
      setPlaces(
        found.map(({ title, address, position, city }) => ({ title, address, position, city: inCity ?? city })),
      ),
    )
  const search = (word: string) => {
    if (word === '') return
    hasSearched.current = true
    find(`${word} ${city}`, city, () => MapSearchChannel.searchPoi(word, city))
  }

  const showNearby = () => {
    const { position, city: here } = phone.current ?? {}
    if (position) find('nearby', here, () => MapSearchChannel.reverseGeocode(position))
  }
  const type = (word: string) => {
    if (word !== '' || !hasSearched.current) return
    hasSearched.current = false
    showNearby()
  }

  useCurrentLocation((found) => {
    phone.current = found
    setCity(city ?? found.city)
    // The location may arrive after the user has searched: then the results stay.
    if (!hasSearched.current) showNearby()
  })

  return (
    <PageScaffold
      bar={<PlaceSearchBar hint="搜索地址" city={city} onCity={setCity} onTyped={type} onSearch={search} />}
      scrolls
    >
      <RowTile
        className={styles.place}
        middle={<Text size={16}>不显示位置</Text>}
        onTap={() => navigator.pop<'/addPlacePage'>({})}
      />
      <PlaceSearchList places={places} onChoose={(place) => navigator.pop<'/addPlacePage'>(place)} />
    </PageScaffold>
  )
}
