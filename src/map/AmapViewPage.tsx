import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { navigator } from '@/core/navigator'
import { useRedraw } from '@/core/useRedraw'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { cityFromAddress } from '@/platform/map/LocationChannel'
import { type MapPlace, MapSearchChannel, searchFirstPlace } from '@/platform/map/MapSearchChannel'
import { MapLatLng } from '@/platform/map/mapTypes'
import { showToast } from '@/platform/showToast'
import { colors } from '@/ui/colors'
import { AppTextField } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './AmapViewPage.module.css'
import { MapPin } from './MapPin'
import { MapWidget } from './MapWidget'
import { PlaceChoices } from './PlaceChoices'
import { PlaceSearchBar } from './PlaceSearchBar'
import { findPlaces } from './PlaceSearchList'
import { type MeetingPlace, meetingPlaceOf, recentPlaces } from './recentPlaces'
import { useCurrentLocation } from './useCurrentLocation'
import { usePinnedPlace } from './usePinnedPlace'

/** The place chosen so far, if any. */
interface AmapViewPageProps {
  name?: string
  address?: string
  city?: string
  latitude?: number
  longitude?: number
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/amapViewPage': AmapViewPageProps
  }
  interface RouteResults {
    '/amapViewPage': MeetingPlace & { city?: string }
  }
}

const beijing = new MapLatLng(39.908823, 116.39747)

function givenPlace({ name, address, city, latitude, longitude }: AmapViewPageProps) {
  const isSomewhere = latitude !== undefined && longitude !== undefined
  const position = isSomewhere ? new MapLatLng(latitude, longitude) : undefined
  const camera = { target: position ?? beijing, zoom: 11 }
  const place = position && name && address ? { title: name, address, city, position } : undefined
  return { camera, place, isSomewhere }
}

const longestName = 50

/** A point that the map service has no name for, as abroad or at sea: the user names it, and its coordinates serve as the address. */
function namedPlace(name: string, position: MapLatLng): MapPlace | undefined {
  const { latitude, longitude } = position
  return name.trim() === ''
    ? undefined
    : { title: name.trim(), address: `${latitude.toFixed(5)}, ${longitude.toFixed(5)}`, position }
}

/** Lets the user choose a meeting place: on the map, by a search, or a recent one. Closes with a `MeetingPlace` and its `city`. */
export function AmapViewPage(props: AmapViewPageProps) {
  const [given] = useState(() => givenPlace(props))
  const pinned = usePinnedPlace(given.camera, given.isSomewhere, given.place)
  const { place: known, nameless, isChosen, moveTo, beginAt, mapEvents } = pinned
  const [city, setCity] = useState(() => props.city || cityFromAddress(props.address))
  const [isOnMap, setOnMap] = useState(given.place !== undefined)
  const [text, setText] = useState('')
  /** The name that the user types for a point without one. Until then the last searched word serves as its name. */
  const [ownName, setOwnName] = useState<string>()
  const [searched, setSearched] = useState('')
  const name = ownName ?? searched
  const place = known ?? (nameless && namedPlace(name, nameless))
  /** The results of the last search that found something. Undefined before the first search. */
  const [found, setFound] = useState<MapPlace[]>()
  /**
   * What the map will move to when the answer arrives: 'phone' or the name of a city. Until then no place can be confirmed. Unset when
   * the user does something else meanwhile.
   */
  const awaited = useRef(given.isSomewhere ? undefined : 'phone')
  const redraw = useRedraw()
  const waitFor = (next: string | undefined) => {
    if (next !== awaited.current) redraw()
    awaited.current = next
  }

  const locate = useCurrentLocation((phone) => {
    if (phone && !phone.position) showToast('定位权限申请被拒绝，请打开定位权限！')
    setCity(city || (phone?.city ?? ''))
    if (awaited.current !== 'phone') return
    waitFor(undefined)
    if (phone?.position) moveTo(phone.position)
  })

  // The phone's location may come late or never. Until then the map shows the city of the series.
  const showCity = useEffectEvent(async () => {
    if (given.isSomewhere || !city) return
    const centre = await searchFirstPlace(city, city)
    if (centre?.position) beginAt(centre.position)
  })
  useEffect(() => void showCity(), [])

  const search = (word: string) => {
    if (word.trim() === '') return
    setSearched(word)
    setOnMap(false)
    findPlaces(
      `${word} ${city}`,
      () => MapSearchChannel.searchPoi(word, city),
      (places) => setFound((before = []) => (places.length > 0 ? places : before)),
    )
  }
  const switchCity = async (name: string) => {
    setCity(name)
    if (awaited.current === name) return
    waitFor(name)
    await findPlaces(
      name,
      () => MapSearchChannel.searchPoi(name, name),
      ([centre]) => centre && awaited.current === name && moveTo(centre.position),
    )
    if (awaited.current === name) waitFor(undefined)
  }
  const choose = (chosen: MapPlace) => {
    closeKeyboard()
    waitFor(undefined)
    setOnMap(true)
    moveTo(chosen.position, chosen)
  }
  const confirm = () => {
    if (!place) return
    const meetingPlace = meetingPlaceOf(place)
    recentPlaces.add(meetingPlace)
    navigator.pop<'/amapViewPage'>({ ...meetingPlace, city: place.city || cityFromAddress(place.address) })
  }

  const bar = (
    <PlaceSearchBar
      hint="请输入地点名称"
      city={city}
      onCity={switchCity}
      value={text}
      onChange={setText}
      onSearch={search}
    />
  )
  return (
    <PageScaffold bar={bar}>
      <MapWidget
        initialCameraPosition={given.camera}
        hasFixedPin
        {...mapEvents}
        onCameraChange={(camera, byHand) => {
          if (mapEvents.onCameraChange(camera, byHand)) waitFor(undefined)
        }}
      />
      <div className={styles.pin}>
        <MapPin title={isChosen ? place?.title : '移动地图选择集合地'} snippet={place?.address} />
      </div>
      {isOnMap ? (
        <div className={styles.answer}>
          {nameless && !known && (
            <div className={styles.name}>
              <AppTextField
                value={name}
                onChange={setOwnName}
                hint="地图上没有名称，请输入地点名称"
                maximumLength={longestName}
                size={15}
                color={colors.dark}
                height={44}
              />
            </div>
          )}
          <div className={styles.confirm}>
            <StyledButton width={180} height={46} enabled={place !== undefined && !awaited.current} onTap={confirm}>
              确认集合地
            </StyledButton>
          </div>
        </div>
      ) : (
        <PlaceChoices
          found={text ? found : undefined}
          onLocate={() => {
            waitFor('phone')
            setOnMap(true)
            locate()
          }}
          onMap={() => setOnMap(true)}
          onChoose={choose}
        />
      )}
    </PageScaffold>
  )
}
