import { IndexBar } from 'antd-mobile'
import type { ReactNode } from 'react'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './CityIndexList.module.css'

export interface CityBean {
  name: string
  /** Small letters without blanks: hangzhou. */
  pinyin: string
}

const letterOf = ({ pinyin }: CityBean) => (/^[a-z]/.test(pinyin) ? pinyin.charAt(0).toUpperCase() : '#')

export const sortByPinyin = (cities: readonly CityBean[]) =>
  cities.toSorted((one, other) => (one.pinyin < other.pinyin ? -1 : 1))

/** Cities by their first letters, in the order of their pinyin. */
function cityGroups(cities: readonly CityBean[]): [letter: string, cities: CityBean[]][] {
  const groups = new Map<string, CityBean[]>()
  for (const city of sortByPinyin(cities)) {
    const letter = letterOf(city)
    groups.set(letter, [...(groups.get(letter) ?? []), city])
  }
  return [...groups]
}

interface CityRowsProps {
  cities: readonly CityBean[]
  onChoose: (name: string) => void
}

export const CityRows = ({ cities, onChoose }: CityRowsProps) =>
  cities.map(({ name }) => (
    <DebouncedTapArea key={name} className={styles.city} onTap={() => onChoose(name)}>
      {name}
    </DebouncedTapArea>
  ))

interface CityIndexListProps extends CityRowsProps {
  /** Stands before the cities. The ★ of the index bar leads back to it. */
  header: ReactNode
}

/** Cities grouped by their first letter, with an index bar at the edge that scrolls to a letter. */
export function CityIndexList({ header, cities, onChoose }: CityIndexListProps) {
  return (
    <IndexBar className={styles.list}>
      <IndexBar.Panel index="★" className={styles.header}>
        {header}
      </IndexBar.Panel>
      {cityGroups(cities).map(([letter, group]) => (
        <IndexBar.Panel key={letter} index={letter}>
          <CityRows cities={group} onChoose={onChoose} />
        </IndexBar.Panel>
      ))}
    </IndexBar>
  )
}
