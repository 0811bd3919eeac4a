/*
 * Opens real maps in a frame of 300 by 300 pixels and measures where things are on the screen.
 * `openMap` renders the widget and returns its controller, with which the tests move the camera.
 * Positions are polled, since the map moves and resizes some time after it is told to.
 */
import { expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import type { MapViewController } from '@/platform/map/MapViewController'
import { mapSdk } from '@/platform/map/mapSdk'
import { MapLatLng } from '@/platform/map/mapTypes'
import { MapWidget } from './MapWidget'

const bridge = new MapLatLng(30.2581, 120.1515)
const tower = new MapLatLng(30.2317, 120.1485)

/** Opens a map without tiles: a plain background with its pin. */
async function openMap(props: Partial<Parameters<typeof MapWidget>[0]> = {}) {
  // Keeps the tests from asking a map service for tiles.
  vi.spyOn(mapSdk, 'tileAddress').mockReturnValue('/no-tile/{z}/{x}/{y}')
  const onMapReady = vi.fn<(controller: MapViewController) => void>()
  await render(
    <div data-testid="frame" style={{ width: 300, height: 300 }}>
      <MapWidget
        initialCameraPosition={{ target: bridge, zoom: 12 }}
        marker={{ position: bridge, title: '断桥', snippet: '北山街' }}
        onMapReady={onMapReady}
        {...props}
      />
    </div>,
  )
  // The widget imports its map library on demand, so the controller comes only after the render is
  // done.
  await vi.waitFor(() => expect(onMapReady).toHaveBeenCalled())
  return onMapReady.mock.calls[0]?.[0] as MapViewController
}

const frame = () => page.getByTestId('frame').element()

/** How far the tip of the pin is from the middle of the map. */
function tipFromMiddle() {
  // Tiles are images too, and must be skipped to find the pin.
  const [pin, map] = [frame().querySelector('img:not(.leaflet-tile)'), frame()].map((element) =>
    (element as Element).getBoundingClientRect(),
  ) as [DOMRect, DOMRect]
  // Across, the middle of the image counts; down, its lower edge, where the tip is. Both are 0 if
  // the tip is exactly in the middle of the frame.
  return [pin.left + pin.width / 2 - map.left - map.width / 2, pin.bottom - map.top - map.height / 2]
}

/**
 * A precision of -0.5 allows a difference below 10^0.5 / 2, about 1.58 pixels: the tip may be that
 * far to either side, and from 0.42 to 3.58 pixels below the middle.
 */
const inTheMiddle = [expect.closeTo(0, -0.5), expect.closeTo(2, -0.5)]

it('keeps the tip of its pin on the place: at first, after a move, and when a keyboard takes room', async () => {
  const controller = await openMap()
  await expect.element(page.getByText('北山街')).toBeVisible()
  await expect.poll(tipFromMiddle).toEqual(inTheMiddle)
  controller.moveCamera(tower)
  await expect.poll(() => controller.camera.target.latitude).toBeCloseTo(tower.latitude, 3)
  // The pin belongs to its place, so it must leave the middle when the camera goes elsewhere.
  expect(tipFromMiddle()).not.toEqual(inTheMiddle)
  controller.moveCamera(bridge)
  ;(frame() as HTMLElement).style.height = '180px'
  // The middle is now 90 pixels from the top instead of 150, so the map has to centre itself anew.
  await expect.poll(tipFromMiddle).toEqual(inTheMiddle)
})

it('distinguishes moves by the user from moves by the page', async () => {
  const onCameraChangeFinished = vi.fn()
  const controller = await openMap({ onCameraChangeFinished })
  const lastMove = () => onCameraChangeFinished.mock.lastCall as [{ target: MapLatLng }, boolean]
  controller.moveCamera(tower)
  await expect.poll(() => lastMove()?.[0].target.latitude).toBeCloseTo(tower.latitude, 3)
  expect(lastMove()[1]).toBe(false)
  ;(frame().querySelector('.leaflet-container') as HTMLElement).focus()
  // Leaflet moves a focused map by the arrow keys, which stands here for the user's hand. To the
  // right is east, so the longitude grows.
  await userEvent.keyboard('{ArrowRight}')
  await expect.poll(() => lastMove()[1]).toBe(true)
  expect(lastMove()[0].target.longitude).toBeGreaterThan(tower.longitude)
})

it('lets touches through to the element around a still map', async () => {
  await openMap({ isStill: true })
  const { left, top } = frame().getBoundingClientRect()
  expect(document.elementFromPoint(left + 150, top + 150)).toBe(frame())
})
