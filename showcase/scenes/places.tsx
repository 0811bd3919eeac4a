/*
 * Shows the pages and pickers for choosing a city, a region or a meeting place. Importing the
 * module redirects the location call to `mapSdk`, before a scene can render. Pages are drawn
 * directly, while pickers open over a `DemoPage` through `open`.
 */
import { AddPlacePage } from '@/map/AddPlacePage'
import { AmapViewPage } from '@/map/AmapViewPage'
import { AzCitySelectPage } from '@/map/AzCitySelectPage'
import { showCityPickerPage } from '@/map/region/CityPicker'
import { showRegionPicker } from '@/map/region/RegionPicker'
import { LocationChannel } from '@/platform/map/LocationChannel'
import { mapSdk } from '@/platform/map/mapSdk'
import { showWheels } from '@/ui/dialogs/showWheels'
import { DemoPage } from '../DemoPage'
import type { SceneGroup } from '../Scene'

// The browser would ask for a permission before it tells its location.
LocationChannel.currentLocation = () => mapSdk.locate()

/**
 * Spread as props into `AmapViewPage`, so the keys must keep the names of its props.
 */
const place = {
  name: '断桥',
  address: '浙江省杭州市西湖区北山街',
  city: '杭州市',
  latitude: 30.2581,
  longitude: 120.1515,
}
const pages = { '/azCitySelectPage': AzCitySelectPage }

export const group: SceneGroup = {
  title: '选择地点',
  scenes: [
    { name: '选集合地点', view: <AmapViewPage />, pages },
    { name: '已选的集合地点', view: <AmapViewPage {...place} />, pages },
    { name: '作品的地点', view: <AddPlacePage />, pages },
    { name: '城市', view: <AzCitySelectPage current_city="杭州市" /> },
    { name: '省市', view: <DemoPage />, open: showRegionPicker },
    { name: '可约地区', view: <DemoPage />, open: showCityPickerPage },
    {
      name: '滚轮',
      view: <DemoPage />,
      // `start` has one entry for the one wheel, and its text must match an option exactly; here
      // it is the third.
      open: () =>
        showWheels({
          title: '提前集合时间',
          wheels: [['5分钟', '10分钟', '15分钟', '30分钟', '60分钟']],
          start: ['15分钟'],
        }),
    },
  ],
}
