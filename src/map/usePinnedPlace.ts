import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { attempt } from '@/core/attempt'
import { useRedraw } from '@/core/useRedraw'
import { type MapPlace, MapSearchChannel } from '@/platform/map/MapSearchChannel'
import type { MapViewController } from '@/platform/map/MapViewController'
import type { MapCameraPosition, MapLatLng } from '@/platform/map/mapTypes'
import { useNetworkReturn } from '@/ui/visual/useNetworkReturn'

/** Whether two cameras look at the same point. A zoom may shift it by a pixel. */
const isSamePoint = (one: MapCameraPosition, other: MapCameraPosition) =>
  Math.hypot(one.target.latitude - other.target.latitude, one.target.longitude - other.target.longitude) <
  2 / 2 ** Math.min(one.zoom, other.zoom)

/**
 * The place under the pin in the middle of a map: the chosen one or, once the map has moved, the one that the map service finds there.
 * Undefined during that request, and where it finds nothing. `isGiven`: the map begins at a position that somebody has chosen. What lies at
 * any other beginning is not looked up.
 */
export function usePinnedPlace(start: MapCameraPosition, isGiven: boolean, chosen: MapPlace | undefined) {
  const [place, setPlace] = useState(chosen)
  const [nameless, setNameless] = useState<MapLatLng>()
  const map = useRef<MapViewController>(undefined)
  const middle = useRef(start.target)
  const isChosen = useRef(isGiven)
  const redraw = useRedraw()
  /** Where the map stood before the present movement. */
  const last = useRef(start)
  const hasMoved = useRef(false)
  const lastLookUp = useRef(0)

  /** Moves on to another position. Answers to earlier requests are about the old one, and no longer count. */
  const leaveFor = (position: MapLatLng, next?: MapPlace) => {
    lastLookUp.current++
    middle.current = position
    if (!isChosen.current) redraw()
    isChosen.current = true
    setPlace(next)
    setNameless(undefined)
  }
  const lookUp = async () => {
    if (!isChosen.current) return
    const position = middle.current
    const number = ++lastLookUp.current
    const found = await attempt('lookUp', () => MapSearchChannel.reverseGeocode(position, 300, 'trip'))
    if (number !== lastLookUp.current) return
    const nearest = found?.[0]
    if (nearest?.title && nearest.address)
      setPlace({ title: nearest.title, address: nearest.address, position: nearest.position })
    if (found?.length === 0) setNameless(position)
  }
  const begin = useEffectEvent(() => place || lookUp())
  useEffect(() => {
    begin()
  }, [])
  useNetworkReturn(place === undefined, lookUp)

  return {
    place,
    /** The position of the pin, if the map service knows no place there. */
    nameless,
    /** Whether the position was given, or chosen since. */
    isChosen: isChosen.current,
    /** Moves the map so that a chosen place is under the pin. Without `next`, looks up the place at the position. */
    moveTo(position: MapLatLng, next?: MapPlace) {
      hasMoved.current = false
      leaveFor(position, next)
      map.current?.moveCamera(position)
      if (!next) lookUp()
    },
    /** Lets the map begin elsewhere, unless a position has been chosen already. */
    beginAt(position: MapLatLng) {
      if (isChosen.current) return
      middle.current = position
      map.current?.moveCamera(position, undefined, false)
    },
    mapEvents: {
      onMapReady(controller: MapViewController) {
        map.current = controller
        controller.moveCamera(middle.current, undefined, false)
      },
      /** Returns whether the user is moving the map, not only zooming. */
      onCameraChange(camera: MapCameraPosition, byHand: boolean): boolean {
        if (!byHand || (!hasMoved.current && isSamePoint(camera, last.current))) return false
        hasMoved.current = true
        leaveFor(camera.target)
        return true
      },
      onCameraChangeFinished(camera: MapCameraPosition) {
        last.current = camera
        if (hasMoved.current) lookUp()
        hasMoved.current = false
      },
    },
  }
}
