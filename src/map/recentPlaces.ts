import type { MapPlace } from '@/platform/map/MapSearchChannel'
import { MapLatLng } from '@/platform/map/mapTypes'
import { traces } from '@/storage/AccountKeys'
import { PreferencesStore } from '@/storage/PreferencesStore'

/** A meeting place as it is stored, and returned to the page that asked for it. */
export interface MeetingPlace {
  name: string
  address: string
  city_name: string
  city_code: string
  province_name: string
  province_code: string
  latitude: number
  longitude: number
}

export const meetingPlaceOf = (place: MapPlace): MeetingPlace => ({
  name: place.title ?? '',
  address: place.address ?? '',
  latitude: place.position.latitude,
  longitude: place.position.longitude,
  city_name: place.city ?? '',
  city_code: place.citycode ?? '',
  province_name: place.province ?? '',
  province_code: place.citycode ?? '',
})

const mapPlaceOf = ({ name, address, latitude, longitude, ...place }: MeetingPlace): MapPlace => ({
  title: name,
  address,
  position: new MapLatLng(latitude, longitude),
  city: place.city_name,
  citycode: place.city_code,
  province: place.province_name,
})

const key = () => traces.of('places')

const isPlace = ({ name, latitude, longitude }: Partial<MeetingPlace>) =>
  typeof name === 'string' && Number.isFinite(latitude) && Number.isFinite(longitude)

const stored = () => ((PreferencesStore.getJsonList(key()) ?? []) as unknown as MeetingPlace[]).filter(isPlace)

/** The meeting places that the user has chosen on this phone, the latest first. */
export const recentPlaces = {
  read: () => stored().map(mapPlaceOf),
  /** A place whose name is in the list already is not added again. */
  add(place: MeetingPlace) {
    const places = stored()
    if (!places.some(({ name }) => name === place.name)) PreferencesStore.putJsonList(key(), [place, ...places])
  },
  clear: () => PreferencesStore.putJsonList(key(), []),
}
