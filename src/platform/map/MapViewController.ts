import { DivIcon, type LatLng, Map as LeafletMap, Marker, TileLayer } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { mapSdk } from './mapSdk'
import { type MapCameraPosition, MapLatLng } from './mapTypes'

export interface MapViewEvents {
  /** `byHand`: the user has moved the map, not a call of `moveCamera`. */
  onCameraChange?: (camera: MapCameraPosition, byHand: boolean) => void
  onCameraChangeFinished?: (camera: MapCameraPosition, byHand: boolean) => void
  onMapTap?: (position: MapLatLng) => void
}

export interface MapViewOptions {
  /** Ignores gestures, so that the elements around the map get the touches. */
  isStill?: boolean
  /** A pin is drawn over the centre, so zooming must not move the centre. */
  hasFixedPin?: boolean
}

/** One copy of the world without the polar regions. Not only China: shoots are offered abroad, too. */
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
  /** Where `moveCamera` is moving the map. Undefined while the user moves it. */
  private goal?: MapCameraPosition
  /** Set while a movement is stopped in favour of the next one: its `moveend` event does not count. */
  private isStopping = false

  /** `events` returns the current listeners. */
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
    // Half a pixel larger: on screens with a fractional pixel ratio, the background would show between the tiles.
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

  /** Keeps an element at a position of the map. The marker has no size: the element's own styles place it around that point. */
  placeMarker({ latitude, longitude }: MapLatLng, element: HTMLElement) {
    this.marker.setIcon(new DivIcon({ html: element, className: '', iconSize: [0, 0] }))
    this.marker.setLatLng([latitude, longitude]).addTo(this.map)
  }

  /** Call it when the connection is back. */
  fetchMissingTiles() {
    if (this.hasMissingTiles) this.tiles.redraw()
    this.hasMissingTiles = false
  }

  close() {
    this.sizes.disconnect()
    this.map.remove()
  }

  /** Keeps the centre when a keyboard or panel changes the size of the map, also during `moveCamera`. */
  private fit() {
    const { target, zoom } = this.goal ?? this.camera
    this.goal = { target, zoom }
    this.map.invalidateSize({ pan: false })
    this.moveCamera(target, zoom, false)
  }
}
