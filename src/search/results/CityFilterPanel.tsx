import { useEffect, useState } from 'react'
import { RegionTable, type RegionTables } from '@/map/region/RegionTable'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import { colors } from '@/ui/colors'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { useAppData } from '@/ui/visual/useAppData'
import styles from './CityFilterPanel.module.css'
import { FilterColumn } from './FilterColumn'

interface Region {
  code: string
  name: string
}

/** Province, city and district, as far as they were chosen. None: all of China. */
export type ChosenRegion = readonly Region[]

const everywhere = '全中国'

export const regionTitle = (region: ChosenRegion | undefined) => (region ? (region.at(-1)?.name ?? everywhere) : '城市')

/** The phone's location. Requested only when a panel shows it, so that the user is not asked for the permission before. */
export interface PhonePlace {
  /** A city, or why there is none. */
  text?: string
  locate: () => void
}

export function usePhonePlace(): PhonePlace {
  const [text, setText] = useState<string>()
  const locate = async () => {
    setText('正在定位...')
    setText((await getCurrentLocation())?.city || '定位失败')
  }
  return { text, locate }
}

interface CityFilterPanelProps {
  place: PhonePlace
  chosen: ChosenRegion | undefined
  onChosen: (region: ChosenRegion) => void
}

/** Asks for a region in three columns. The first row of each column chooses the whole region that the column shows. */
export function CityFilterPanel({ place, chosen, onChosen }: CityFilterPanelProps) {
  const { content: tables, load } = useAppData(RegionTable.plain)
  const { text, locate } = place
  useEffect(() => {
    if (text === undefined) locate()
  }, [text, locate])
  return (
    <div className={styles.panel}>
      <div className={styles.here}>
        <Text size={10} color={colors.faint}>
          当前位置
        </Text>
        <Text size={13} className={styles.city}>
          {text}
        </Text>
        <DebouncedTapArea data-small onTap={locate}>
          <Text size={12} color={colors.faint}>
            刷新
          </Text>
        </DebouncedTapArea>
      </div>
      {tables ? (
        <RegionColumns tables={tables} chosen={chosen} onChosen={onChosen} />
      ) : (
        <button type="button" className={styles.status} onClick={load}>
          {tables === undefined ? <SmallSpinner /> : '加载失败!点击重试!'}
        </button>
      )}
    </div>
  )
}

interface RegionColumnsProps extends Omit<CityFilterPanelProps, 'place'> {
  tables: RegionTables
}

const levels = [0, 1, 2]

function RegionColumns({ tables, chosen, onChosen }: RegionColumnsProps) {
  /** The open province, and the open city in it. */
  const [path, setPath] = useState(chosen?.slice(0, 2) ?? [])
  return (
    <div className={styles.columns}>
      {levels.map((level) => {
        const parents = path.slice(0, level)
        // No region is open yet whose parts this column could show.
        if (parents.length < level) return <div key={level} />
        const whole = parents.at(-1)
        const rows = whole ? (tables.children[whole.code] ?? []) : tables.provinces
        const current = path[level] ?? chosen?.[level]
        // Row 0 stands for the whole region.
        const index = rows.findIndex(([code]) => code === current?.code) + 1
        const isWholeChosen = chosen?.length === level && chosen.at(-1)?.code === whole?.code
        return (
          <FilterColumn
            key={whole?.code ?? level}
            leading={level === 0}
            names={[whole ? `全${whole.name}` : everywhere, ...rows.map(([, name]) => name)]}
            chosen={index || (isWholeChosen ? 0 : undefined)}
            onTap={(tapped) => {
              const [code, name] = rows[tapped - 1] ?? []
              const region = code && name ? [...parents, { code, name }] : parents
              if (level < 2) setPath(region)
              if (level === 2 || region === parents) onChosen(region)
            }}
          />
        )
      })}
    </div>
  )
}
