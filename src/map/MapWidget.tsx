/*
 * Loads the map library on demand, opens a map in the `ground` element and hands its controller to
 * the parent. Until then the pin stands in the middle of the background. Afterwards React draws it
 * through a portal into `pinPlace`, an element that the controller puts on the map.
 */
import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { attempt } from '@/core/attempt'
import type { MapViewController, MapViewEvents, MapViewOptions } from '@/platform/map/MapViewController'
import type { MapCameraPosition, MapLatLng } from '@/platform/map/mapTypes'
import { useNetworkReturn } from '@/ui/visual/useNetworkReturn'
import { MapPin } from './MapPin'
import styles from './MapWidget.module.css'

interface MapWidgetProps extends MapViewEvents, MapViewOptions {
  initialCameraPosition: MapCameraPosition
  /** The only place with a pin. */
  marker?: { position: MapLatLng; title?: string; snippet?: string }
  onMapReady?: (controller: MapViewController) => void
}

/** The map. It fills the element around it, which needs a size. Without a network it is a plain background with its pin. */
export function MapWidget(props: MapWidgetProps) {
  const { marker, isStill = false } = props
  const ground = useRef<HTMLDivElement>(null)
  const [controller, setController] = useState<MapViewController>()
  // Created once, so that React and the controller share the same element through all renders.
  const [pinPlace] = useState(() => document.createElement('div'))
  const [tries, setTries] = useState(1)
  // The map opens with the props of the first render, so a later `initialCameraPosition` does not
  // move it. `latest` gives the controller the present props without opening the map again.
  const first = useRef(props)
  const latest = useRef(props)
  latest.current = props

  // biome-ignore lint/correctness/useExhaustiveDependencies: each try fetches the library anew
  useEffect(() => {
    let opened: MapViewController | undefined
    // The import may end after the cleanup has run. Without this flag a map would then open that
    // nobody closes.
    let isGone = false
    const open = async () => {
      const library = await attempt('MapWidget', () => import('@/platform/map/MapViewController'))
      if (!library || !ground.current || isGone) return
      const { initialCameraPosition, ...options } = first.current
      opened = new library.MapViewController(ground.current, initialCameraPosition, options, () => latest.current)
      setController(opened)
      latest.current.onMapReady?.(opened)
    }
    open()
    return () => {
      isGone = true
      opened?.close()
    }
  }, [tries])
  // An open map only lacks tiles. If the library itself did not load, a higher count runs the
  // effect again.
  useNetworkReturn(true, () => (controller ? controller.fetchMissingTiles() : setTries(tries + 1)))

  // Compared as numbers, because a parent may pass a new `marker` object with each render, which
  // would place the pin again each time.
  const { latitude, longitude } = marker?.position ?? {}
  useEffect(() => {
    if (latitude !== undefined && longitude !== undefined) controller?.placeMarker({ latitude, longitude }, pinPlace)
  }, [controller, latitude, longitude, pinPlace])

  const pin = marker && <MapPin title={marker.title} snippet={marker.snippet} />
  return (
    <div className={isStill ? styles.stillMap : styles.map}>
      <div ref={ground} className={styles.ground} />
      {controller ? createPortal(pin, pinPlace) : <div className={styles.middle}>{pin}</div>}
      {!isStill && <div className={styles.edge} />}
    </div>
  )
}
