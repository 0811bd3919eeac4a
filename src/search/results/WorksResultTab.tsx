/*
 * Shows the works found by a word, sorted by time or popularity and narrowed to a place if one is
 * chosen. A change of order goes straight into the state, while a region first passes through
 * findPlace, which may ask the map for a position. Region and position enter the state together,
 * and queryOf turns them into the request.
 */
import { useState } from 'react'
import { decimalText } from '@/core/decimalText'
import { cityOfRegion } from '@/map/region/cityOfRegion'
import type { LocationResult } from '@/platform/map/LocationResult'
import { searchFirstPlace } from '@/platform/map/MapSearchChannel'
import type { MapLatLng } from '@/platform/map/mapTypes'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { useSelectedIndex } from '@/ui/visual/DropdownTabBar'
import { type ChosenRegion, CityFilterPanel, type PhonePlace, regionTitle } from './CityFilterPanel'
import { ResultFilters, type ResultTabProps } from './ResultFilters'
import { WorksResultList } from './SearchResultList'

interface Choices {
  sort_by: 'upload_tm' | 'hot_cnt'
  region?: ChosenRegion
  /** The position of a district or city, to find works around it. */
  position?: MapLatLng
}

/** Servers that know `region` find all works of a city or province by it. */
function queryOf(word: string, { sort_by, region = [], position }: Choices) {
  // A province sends its code alone, and a city its code together with a position if the map found
  // one. A district, the third level, sends just the position. An empty region adds nothing.
  return {
    keywords: word,
    sort_by,
    ...(position && { lat: decimalText(position.latitude), lon: decimalText(position.longitude) }),
    ...((region.length === 1 || region.length === 2) && { region: region.at(-1)?.code }),
  }
}

/** Undefined if the map does not find the district. */
async function findPlace([province, city, district]: ChosenRegion): Promise<LocationResult | undefined> {
  // Provinces and all of China need no position. The empty object means success without one,
  // unlike undefined, which means failure.
  if (!province || !city) return {}
  const cityName = cityOfRegion({ provinceName: province.name, cityName: city.name })
  const found = await searchFirstPlace(cityName, district?.name ?? cityName, city.code)
  // A city that is not found still counts as success, because its code is sent anyway. A district
  // has nothing but its position to search by.
  return found ?? (district ? undefined : {})
}

/** The works found by a word, in all of China or in one place. */
export function WorksResultTab({ word, place, ...frame }: ResultTabProps & { place: PhonePlace }) {
  const controller = useSelectedIndex()
  const [choices, setChoices] = useState<Choices>({ sort_by: 'upload_tm' })
  const { sort_by, region } = choices
  // Merges into the present state, because a region may arrive after a wait in which the order was
  // changed.
  const choose = (choice: Partial<Choices>) => setChoices((present) => ({ ...present, ...choice }))

  const chooseRegion = (region: ChosenRegion) => {
    controller.hide()
    openOnAnswer(
      `works in ${region.at(-1)?.code}`,
      () => findPlace(region),
      (found) => {
        // `position` is named even when undefined, so that the position of an earlier region is
        // not kept. If nothing was found, the former region and its results stay.
        if (found) choose({ region, position: found.position })
        else showToast('没有找到这个地点，请重试')
      },
    )
  }
  return (
    <>
      <ResultFilters
        {...frame}
        controller={controller}
        filters={[
          { title: '最新', isActive: sort_by === 'upload_tm', onTap: () => choose({ sort_by: 'upload_tm' }) },
          { title: '最热', isActive: sort_by === 'hot_cnt', onTap: () => choose({ sort_by: 'hot_cnt' }) },
          {
            title: regionTitle(region),
            isActive: region !== undefined,
            height: 480,
            content: <CityFilterPanel place={place} chosen={region} onChosen={chooseRegion} />,
          },
        ]}
      />
      <WorksResultList query={queryOf(word, choices)} scroller={frame.scroller} />
    </>
  )
}
