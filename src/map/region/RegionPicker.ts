import { showWheels } from '@/ui/dialogs/showWheels'
import { openWithRegions } from './openWithRegions'
import { type RegionNode, RegionSelection } from './RegionLookup'
import { RegionTable } from './RegionTable'

const find = (regions: RegionNode[], code: string | undefined) => regions.find((region) => region.code === code)

/** The codes of a province and its city, by their names. */
function codesOf(provinces: RegionNode[], [provinceName, cityName]: readonly string[]): string[] {
  const province = provinces.find(({ name }) => name === provinceName)
  const city = province?.children.find(({ name }) => name === cityName) ?? province?.children[0]
  return [province, city].flatMap((region) => region?.code ?? [])
}

const wheelOf = (regions: RegionNode[]) => regions.map(({ code, name }) => ({ label: name, value: code }))

async function chooseRegion(provinces: RegionNode[], present: readonly string[]): Promise<RegionSelection | undefined> {
  const citiesOf = (province: string | undefined) => (find(provinces, province) ?? provinces[0])?.children ?? []
  const shown = await showWheels({
    // The empty third wheel leaves a third of the width free.
    wheels: ([province]) => [wheelOf(provinces), wheelOf(citiesOf(province)), []],
    start: codesOf(provinces, present),
    isTall: true,
  })
  const province = find(provinces, shown?.[0])
  return province && RegionSelection.fromChoice(province, find(province.children, shown?.[1]))
}

/** Opens picker wheels for the province and the city of an address. `present`: the names that they begin with. */
export const showRegionPicker = (present: readonly string[] = []) =>
  openWithRegions(RegionTable.plain, (provinces) => chooseRegion(provinces, present))
