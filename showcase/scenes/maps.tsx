/*
 * Shows one meeting place on a full map page, on small maps and in the sheet that chooses a map
 * app. All scenes share the same place and position.
 */
import { useRef } from 'react'
import { MapAppChooser } from '@/map/MapAppChooser'
import { MeetingPlaceMap } from '@/map/MeetingPlaceMap'
import { ShowMapPage } from '@/map/ShowMapPage'
import { MapLatLng } from '@/platform/map/mapTypes'
import { DemoPage } from '../DemoPage'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

const place = { name: '断桥', address: '浙江省杭州市西湖区北山街' }
const position = new MapLatLng(30.2581, 120.1515)
/**
 * The longitude comes first, giving '120.1515,30.2581', while the constructor above takes the
 * latitude first.
 */
const lal = `${position.longitude},${position.latitude}`

function MeetingPlaces() {
  // Not attached to an element, so the maps receive a ref whose current value stays null.
  const scroller = useRef(null)
  return (
    <States
      of={{
        在摄影服务里: <MeetingPlaceMap {...place} lal={lal} scroller={scroller} />,
        在订单里: <MeetingPlaceMap {...place} lal={lal} scroller={scroller} isLow />,
        没有坐标: <MeetingPlaceMap {...place} scroller={scroller} />,
      }}
    />
  )
}

/**
 * The spread hands over the own fields of the position as props.
 */
export const group: SceneGroup = {
  title: '地图',
  scenes: [
    { name: '集合地点', view: <ShowMapPage {...place} {...position} /> },
    { name: '小地图', view: <MeetingPlaces />, height: 640 },
    { name: '导航', view: <DemoPage />, open: () => MapAppChooser.show(position), height: 500 },
  ],
}
