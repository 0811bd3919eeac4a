/*
 * Lets the user narrow a region from province to city to district, with the phone's own city shown
 * above for information only. The panel loads the region tree itself, while the phone's place and
 * the chosen region come in from the caller. Taps move a path that `RegionColumns` keeps to
 * itself. The caller hears of a region through `onChosen` once a tap settles it, which a district
 * or the first row of a column does.
 */
import { useEffect, useState } from 'react'
import { attempt } from '@/core/attempt'
import { RegionLookup, type RegionNode } from '@/map/region/RegionLookup'
import { RegionTable } from '@/map/region/RegionTable'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import { colors } from '@/ui/colors'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './CityFilterPanel.module.css'
import { FilterColumn } from './FilterColumn'

/** Province, city and district, as far as they were chosen. None: all of China. */
export type ChosenRegion = readonly RegionNode[]

const everywhere = '全中国'

/**
 * Undefined means no choice was made and gives 城市, while an empty array is a choice and gives 全中国.
 * Otherwise the last, most precise region lends its name.
 */
export const regionTitle = (region: ChosenRegion | undefined) => (region ? (region.at(-1)?.name ?? everywhere) : '城市')

/** Where the phone is. Nobody is asked before somebody wants to know. */
export interface PhonePlace {
  /** A city, or why there is none. */
  text?: string
  locate: () => void
}

export function usePhonePlace(): PhonePlace {
  const [text, setText] = useState<string>()
  const locate = async () => {
    setText('正在定位...')
    setText((await getCurrentLocation())?.city ?? '定位失败')
  }
  return { text, locate }
}

interface CityFilterPanelProps {
  place: PhonePlace
  chosen: ChosenRegion | undefined
  onChosen: (region: ChosenRegion) => void
}

/** Chooses a region in three columns. The first row of each stands for the whole of what the column shows. */
export function CityFilterPanel({ place, chosen, onChosen }: CityFilterPanelProps) {
  const { provinces, load } = useProvinces()
  const { text, locate } = place
  useEffect(() => {
    // `locate` is a new function on every render, so this effect runs after each one. The check
    // stops a loop, because `locate` sets a text before it waits for the phone.
    if (text === undefined) locate()
  }, [text, locate])
  return (
    <div className={styles.panel}>
      <div className={styles.here}>
        <Text size={10} color={colors.faint}>
          当前位置
        </Text>
        <Text size={13}>{text}</Text>
        <DebouncedTapArea data-small onTap={locate}>
          <Text size={12} color={colors.faint}>
            刷新
          </Text>
        </DebouncedTapArea>
      </div>
      {provinces ? (
        <RegionColumns provinces={provinces} chosen={chosen} onChosen={onChosen} />
      ) : (
        <button type="button" className={styles.status} onClick={load}>
          {provinces === undefined ? <SmallSpinner /> : '加载失败!点击重试!'}
        </button>
      )}
    </div>
  )
}

/** Undefined until they are there, null when that has failed. */
function useProvinces() {
  const [provinces, setProvinces] = useState<RegionNode[] | null>()
  const load = async () => {
    // Going back to undefined replaces the failure message with the spinner on a retry.
    setProvinces(undefined)
    const tables = await attempt('useProvinces', RegionTable.plain)
    setProvinces(tables ? new RegionLookup(tables).regions : null)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    load()
  }, [])
  return { provinces, load }
}

interface RegionColumnsProps extends Omit<CityFilterPanelProps, 'place'> {
  provinces: readonly RegionNode[]
}

function RegionColumns({ provinces, chosen, onChosen }: RegionColumnsProps) {
  // `chosen` only seeds the path. Later taps open columns here without changing what the caller
  // holds.
  const [path, setPath] = useState(chosen ?? [])
  // A level whose parent is not open is undefined and drops out: a path of one province gives two
  // columns.
  const columns = [provinces, path[0]?.children, path[1]?.children].filter((regions) => regions !== undefined)
  return (
    <div className={styles.columns}>
      {columns.map((regions, level) => {
        const parents = path.slice(0, level)
        const whole = parents.at(-1)
        const isLast = level === 2
        const place = regions.findIndex(({ code }) => code === path[level]?.code) + 1
        // Depth and code must both match. With [] chosen, level 0 compares 0 with 0 and undefined
        // with undefined, so 全中国 is marked; with `chosen` undefined no row is.
        const isWholeChosen = chosen?.length === level && chosen.at(-1)?.code === whole?.code
        return (
          <FilterColumn
            key={whole?.code ?? everywhere}
            leading={!isLast}
            names={[whole ? `全${whole.name}` : everywhere, ...regions.map(({ name }) => name)]}
            chosen={place || (isWholeChosen ? 0 : undefined)}
            onTap={(place) => {
              // Names are shifted by one against `regions`. Row 0 looks up index -1 and finds
              // nothing, which leaves the parents as the region; row 3 is `regions[2]`.
              const next = regions[place - 1]
              const region = next ? [...parents, next] : parents
              setPath(region)
              if (isLast || !next) onChosen(region)
            }}
          />
        )
      })}
    </div>
  )
}
