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
  /** The word whose results are shown. Empty while the list shows what is near the phone. */
  const searched = useRef('')
  const phone = useRef<LocationResult>(undefined)

  const find = (question: string, inCity: string | undefined, ask: () => Promise<MapPlace[]>, isAgain = false) =>
    findPlaces(question, ask, (found) => {
      if (isAgain && found.length === 0) return
      setPlaces(found.map(({ title, address, position, city }) => ({ title, address, position, city: inCity ?? city })))
    })
  const search = (word: string, inCity = city, isAgain = false) => {
    if (word === '') return
    searched.current = word
    find(`${word} ${inCity}`, inCity, () => MapSearchChannel.searchPoi(word, inCity), isAgain)
  }

  const showNearby = () => {
    const { position, city: here } = phone.current ?? {}
    if (position) find('nearby', here, () => MapSearchChannel.reverseGeocode(position))
  }
  const type = (word: string) => {
    if (word !== '' || !searched.current) return
    searched.current = ''
    showNearby()
  }

  useCurrentLocation((found = {}) => {
    phone.current = found
    setCity(city ?? found.city)
    if (!searched.current) showNearby()
    // The user was faster, and has searched without a city. What was found stays if this city has nothing.
    else if (!city && found.city) search(searched.current, found.city, true)
  })

  return (
    <PageScaffold
      bar={
        <PlaceSearchBar hint="搜索地址" city={city} onCity={setCity} onTyped={type} onSearch={(word) => search(word)} />
      }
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
