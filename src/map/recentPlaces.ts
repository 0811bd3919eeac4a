import { PreferencesStore } from '@/storage/PreferencesStore'

/** A meeting place as it is remembered. */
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

const key = 'recent_poi'

const isPlace = ({ name, latitude, longitude }: Partial<MeetingPlace>) =>
  typeof name === 'string' && Number.isFinite(latitude) && Number.isFinite(longitude)

/** The meeting places chosen on this phone, the latest first. */
export const recentPlaces = {
  read: (): MeetingPlace[] => ((PreferencesStore.getJsonList(key) ?? []) as unknown as MeetingPlace[]).filter(isPlace),
  /** One of the same name keeps its place in the list. */
  add(place: MeetingPlace) {
    const places = recentPlaces.read()
    if (!places.some(({ name }) => name === place.name)) PreferencesStore.putJsonList(key, [place, ...places])
  },
  clear: () => PreferencesStore.putJsonList(key, []),
}
