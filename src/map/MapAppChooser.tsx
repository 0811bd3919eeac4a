import { decimalText } from '@/core/decimalText'
import { isIos } from '@/platform/isIos'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'
import type { MapLatLng } from '@/platform/map/mapTypes'
import { openMapLink } from '@/platform/openMapLink'
import { openUrl } from '@/platform/openUrl'
import { showToast } from '@/platform/showToast'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'

export enum ThirdMapType {
  baidu = '百度地图',
  gaode = '高德地图',
  tengxun = '腾讯地图',
  google = '谷歌地图',
  apple = '苹果地图',
}

/** All map apps that exist for this kind of phone: a browser cannot tell which ones are installed. */
export function installedMapApps(): ThirdMapType[] {
  const { apple, ...others } = ThirdMapType
  return [...Object.values(others), ...(isIos() ? [apple] : [])]
}

const source = 'hulorinsheying'

const pair = ({ latitude, longitude }: MapLatLng) => `${decimalText(latitude)},${decimalText(longitude)}`

/** The link to a route by car. Without `from`, the app begins where the phone is. */
function routeLink(type: ThirdMapType, to: MapLatLng, from: MapLatLng | undefined): string {
  switch (type) {
    case ThirdMapType.baidu: {
      const start = from ? `origin=${pair(from)}&` : ''
      return `baidumap://map/direction?${start}destination=${pair(to)}&coord_type=gcj02&mode=driving&src=${source}`
    }
    case ThirdMapType.gaode: {
      const start = from ? `&slat=${decimalText(from.latitude)}&slon=${decimalText(from.longitude)}` : ''
      const address = isIos() ? 'iosamap://path' : 'amapuri://route'
      return `${address}?sourceApplication=${source}${start}&dlat=${decimalText(to.latitude)}&dlon=${decimalText(to.longitude)}&dev=0&t=1`
    }
    case ThirdMapType.tengxun: {
      const start = from ? `&fromcoord=${pair(from)}` : ''
      return `qqmap://map/routeplan?type=drive&policy=0&referer=${source}${start}&tocoord=${pair(to)}`
    }
    case ThirdMapType.google:
      return isIos()
        ? `comgooglemaps://?x-source=${source}&x-success=MapJump://&saddr=&daddr=${pair(to)}&directionsmode=driving`
        : `google.navigation:q=${pair(to)}`
    case ThirdMapType.apple:
      return `https://maps.apple.com/?${from ? `saddr=${pair(from)}&` : ''}daddr=${pair(to)}&dirflg=d`
  }
}

/** Opens the route to a place in a map app. */
export async function openMapNavigation(type: ThirdMapType, to: MapLatLng, from?: MapLatLng) {
  const link = routeLink(type, to, from)
  const isOpen = type === ThirdMapType.apple ? openUrl(link) : await openMapLink(link)
  if (!isOpen) showToast('请安装第三方地图导航')
}

export const MapAppChooser = {
  /** Offers the map apps. Does not wait for the phone's location: it becomes part of the link if it is known when the user chooses. */
  show(to: MapLatLng, known?: LocationResult) {
    let from = known?.position
    if (!from)
      getCurrentLocation().then((found) => {
        from = found?.position
      })
    const apps = installedMapApps().map((type) => ({ title: type, type }))
    ActionSheet.showOptions(apps, (_, { type }) => openMapNavigation(type, to, from))
  },
}
