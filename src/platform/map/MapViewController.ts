import { DivIcon, type LatLng, Map as LeafletMap, Marker, TileLayer } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { mapSdk } from './mapSdk'
import { type MapCameraPosition, MapLatLng } from './mapTypes'

export interface MapViewEvents {
  /** `byHand`: the user moves the map, and not the page. */
  onCameraChange?: (camera: MapCameraPosition, byHand: boolean) => void
  onCameraChangeFinished?: (camera: MapCameraPosition, byHand: boolean) => void
  onMapTap?: (position: MapLatLng) => void
}

export interface MapViewOptions {
  /** A picture that takes no gestures: what is around it gets the touches. */
  isStill?: boolean
  /** A pin stands over its middle: that stays where it is when the user zooms. */
  hasFixedPin?: boolean
}

/** The world, once, as far as people live in it: shoots are offered abroad, too. */
const bounds: [southWest: [number, number], northEast: [number, number]] = [
  [-60, -180],
  [82, 180],
]

const gestures = ['dragging', 'touchZoom', 'doubleClickZoom', 'scrollWheelZoom', 'boxZoom', 'keyboard']

const positionOf = ({ lat, lng }: LatLng) => new MapLatLng(lat, lng)

/** A map in an element of the page. The only place that knows the map library. */
export class MapViewController {
  private readonly map: LeafletMap
  private readonly tiles = new TileLayer(mapSdk.tileAddress(), { minZoom: 3, maxZoom: 15, updateWhenIdle: false })
  private readonly marker = new Marker([0, 0], { interactive: false, keyboard: false })
  private readonly sizes = new ResizeObserver(() => this.fit())
  private hasMissingTiles = false
  /** Where the page itself is moving the map. */
  private goal?: MapCameraPosition
  /** The end of a movement that gives way to another is none. */
  private isStopping = false

  /** `events` gives the present ones. */
  constructor(
    element: HTMLElement,
    { target, zoom }: MapCameraPosition,
    { isStill = false, hasFixedPin = false }: MapViewOptions,
    events: () => MapViewEvents,
  ) {
    this.map = new LeafletMap(element, {
      ...Object.fromEntries(gestures.map((gesture) => [gesture, !isStill])),
      ...(hasFixedPin && { touchZoom: 'center', doubleClickZoom: 'center', scrollWheelZoom: 'center' }),
      attributionControl: false,
      zoomControl: false,
      bounceAtZoomLimits: false,
      maxBounds: bounds,
      maxBoundsViscosity: 1,
    })
    this.map.setView([target.latitude, target.longitude], zoom)
    // Where a pixel of the page is not a whole number of the screen's, the ground would shine through between them.
    this.tiles.on('tileloadstart', ({ tile }) => {
      Object.assign(tile.style, { width: '256.5px', height: '256.5px', mixBlendMode: 'normal' })
    })
    this.tiles.on('tileerror', () => {
      this.hasMissingTiles = true
    })
    this.tiles.addTo(this.map)
    this.map.on('move', () => events().onCameraChange?.(this.camera, this.goal === undefined))
    this.map.on('moveend', () => {
      if (this.isStopping) return
      const byHand = this.goal === undefined
      this.goal = undefined
      events().onCameraChangeFinished?.(this.camera, byHand)
    })
    this.map.on('click', ({ latlng }) => events().onMapTap?.(positionOf(latlng)))
    this.sizes.observe(element)
  }

  get camera(): MapCameraPosition {
    return { target: positionOf(this.map.getCenter()), zoom: this.map.getZoom() }
  }

  moveCamera(target: MapLatLng, zoom = this.map.getZoom(), animate = true) {
    this.isStopping = true
    this.map.stop()
    this.isStopping = false
    this.goal = { target, zoom }
    this.map.setView([target.latitude, target.longitude], zoom, { animate })
  }

  /** Keeps the element where the position is. Without a size of its own, its content stands on that point. */
  placeMarker({ latitude, longitude }: MapLatLng, element: HTMLElement) {
    this.marker.setIcon(new DivIcon({ html: element, className: '', iconSize: [0, 0] }))
    this.marker.setLatLng([latitude, longitude]).addTo(this.map)
  }

  /** After a time without a connection. */
  fetchMissingTiles() {
    if (this.hasMissingTiles) this.tiles.redraw()
    this.hasMissingTiles = false
  }

  close() {
    this.sizes.disconnect()
    this.map.remove()
  }

  /** The middle stays the middle when a keyboard or a panel takes room, also while the page is moving the map. */
  private fit() {
    const { target, zoom } = this.goal ?? this.camera
    this.goal = { target, zoom }
    this.map.invalidateSize({ pan: false })
    this.moveCamera(target, zoom, false)
  }
}
