import { showWheels } from '@/ui/dialogs/showWheels'
import { openWithRegions } from './openWithRegions'
import { type RegionNode, RegionSelection } from './RegionLookup'
import { RegionTable } from './RegionTable'

const find = (regions: RegionNode[], code: string | undefined) => regions.find((region) => region.code === code)

const wheelOf = (regions: RegionNode[]) => regions.map(({ code, name }) => ({ label: name, value: code }))

async function chooseRegion(provinces: RegionNode[]): Promise<RegionSelection | undefined> {
  const citiesOf = (province: string | undefined) => (find(provinces, province) ?? provinces[0])?.children ?? []
  const shown = await showWheels({ wheels: ([province]) => [wheelOf(provinces), wheelOf(citiesOf(province))] })
  const province = find(provinces, shown?.[0])
  return province && RegionSelection.fromChoice(province, find(province.children, shown?.[1]))
}

/** Lets choose a province and a city on wheels: for somebody's address. */
export const showRegionPicker = () => openWithRegions(RegionTable.plain, chooseRegion)
