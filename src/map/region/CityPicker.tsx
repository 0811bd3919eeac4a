import { CheckOutline } from 'antd-mobile-icons'
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { navigator, PageRouteType } from '@/core/navigator'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { showInMiddle } from '@/ui/visual/showInMiddle'
import styles from './CityPicker.module.css'
import { openWithRegions } from './openWithRegions'
import { type RegionNode, RegionSelection } from './RegionLookup'
import { RegionTable } from './RegionTable'

interface CityPickerProps {
  title: string
  regions: RegionNode[]
  /** The code of the region that has a mark at first. */
  present?: string
  onChoose: (region: RegionNode) => void
}

/** One level of regions to choose from. */
function CityPicker({ title, regions, present, onChoose }: CityPickerProps) {
  const [marked, setMarked] = useState(present)
  const list = useRef<HTMLElement>(null)
  const first = useEffectEvent(() => regions.findIndex(({ code }) => code === present))
  useLayoutEffect(() => showInMiddle(list.current, list.current?.children[first()]), [])
  const choose = (region: RegionNode) => {
    setMarked(region.code)
    onChoose(region)
  }
  return (
    <PageScaffold bar={<CommonAppBar title={title} />} body={list} scrolls>
      {regions.map((region) => {
        const isMarked = region.code === marked
        return (
          <RowTile
            key={region.code}
            className={styles.row}
            middle={
              <Text size={16} color={isMarked ? colors.main : colors.dark}>
                {region.name}
              </Text>
            }
            trailing={isMarked && <CheckOutline className={styles.mark} />}
            onTap={() => choose(region)}
          />
        )
      })}
    </PageScaffold>
  )
}

/** Each level is a page of its own, so that Back leads to the one before. The last choice closes them all. */
async function chooseRegion(
  provinces: RegionNode[],
  present?: Partial<RegionSelection>,
): Promise<RegionSelection | undefined> {
  const opener = navigator.pages.at(-1)
  const marks = present?.provinceId ? [present.provinceId, present.cityId, present.areaId] : ['110000', '110001']
  let selection: RegionSelection | undefined

  const open = (title: string, regions: RegionNode[], path: RegionNode[]) => {
    const level = path.length
    const choose = (region: RegionNode) => {
      marks[level] = region.code
      const chosen = [...path, region]
      if (level < 2 && region.children.length > 0) return open(region.name, region.children, chosen)
      const [province = region, city, area] = chosen
      selection = RegionSelection.fromChoice(province, city, area)
      navigator.popUntil((page) => page === opener)
    }
    return navigator.pushPage(<CityPicker title={title} regions={regions} present={marks[level]} onChoose={choose} />, {
      transition: level === 0 ? PageRouteType.downToUp : PageRouteType.cupertino,
    })
  }
  await open('请选择城市', provinces, [])
  return selection
}

/**
 * Lets a photographer choose where a series is offered: an area, or the whole of a city, a province or 海外. The previous
 * choice has a mark.
 */
export const showCityPickerPage = (present?: Partial<RegionSelection>) =>
  openWithRegions(RegionTable.withWholeRegions, (provinces) => chooseRegion(provinces, present))
