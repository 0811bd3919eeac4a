import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { attempt } from '@/core/attempt'
import { type MapPlace, MapSearchChannel } from '@/platform/map/MapSearchChannel'
import type { MapViewController } from '@/platform/map/MapViewController'
import type { MapCameraPosition, MapLatLng } from '@/platform/map/mapTypes'
import { useNetworkReturn } from '@/ui/visual/useNetworkReturn'

/** Whether two cameras look at one point, but for the pixel that a zoom may shift it. */
const isSamePoint = (one: MapCameraPosition, other: MapCameraPosition) =>
  Math.hypot(one.target.latitude - other.target.latitude, one.target.longitude - other.target.longitude) <
  2 / 2 ** Math.min(one.zoom, other.zoom)

/**
 * The place under the pin that stands over the middle of a map: the one that was chosen or, once the user has moved the map,
 * what lies there. Nothing while that is looked for, nor where nothing is found.
 */
export function usePinnedPlace(start: MapCameraPosition, chosen: MapPlace | undefined) {
  const [place, setPlace] = useState(chosen)
  const [nameless, setNameless] = useState<MapLatLng>()
  const map = useRef<MapViewController>(undefined)
  const middle = useRef(start.target)
  /** Where the map stood before the present movement. */
  const last = useRef(start)
  const hasMoved = useRef(false)
  const lastLookUp = useRef(0)

  /** Answers on their way are about another place: they do not count any more. */
  const leaveFor = (position: MapLatLng, next?: MapPlace) => {
    lastLookUp.current++
    middle.current = position
    setPlace(next)
    setNameless(undefined)
  }
  const lookUp = async () => {
    const number = ++lastLookUp.current
    const found = await attempt('lookUp', () => MapSearchChannel.reverseGeocode(middle.current, 300, 'trip'))
    if (number !== lastLookUp.current) return
    const { title, address, position } = found?.[0] ?? {}
    if (title && address && position) setPlace({ title, address, position })
    if (found?.length === 0) setNameless(middle.current)
  }
  const begin = useEffectEvent(() => place || lookUp())
  useEffect(() => {
    begin()
  }, [])
  useNetworkReturn(place === undefined, lookUp)

  return {
    place,
    /** Where the pin stands, when the map service knows nothing there. */
    nameless,
    /** Brings a chosen place under the pin; without one, whatever lies at the position. */
    moveTo(position: MapLatLng, next?: MapPlace) {
      hasMoved.current = false
      leaveFor(position, next)
      map.current?.moveCamera(position)
      if (!next) lookUp()
    },
    mapEvents: {
      onMapReady(controller: MapViewController) {
        map.current = controller
        controller.moveCamera(middle.current, undefined, false)
      },
      onCameraChange(camera: MapCameraPosition, byHand: boolean) {
        if (!byHand || (!hasMoved.current && isSamePoint(camera, last.current))) return
        hasMoved.current = true
        leaveFor(camera.target)
      },
      onCameraChangeFinished(camera: MapCameraPosition) {
        last.current = camera
        if (hasMoved.current) lookUp()
        hasMoved.current = false
      },
    },
  }
}
