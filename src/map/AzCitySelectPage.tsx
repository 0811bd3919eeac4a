import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { readAppData } from '@/platform/readAppData'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { useAppData } from '@/ui/visual/useAppData'
import styles from './AzCitySelectPage.module.css'
import { type CityBean, CityIndexList, CityRows, sortByPinyin } from './CityIndexList'

interface AzCitySelectPageProps {
  current_city?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/azCitySelectPage': AzCitySelectPageProps
  }
}

const hotCities = ['北京', '三亚', '大理', '杭州', '上海', '厦门', '丽江', '桂林']

const readCities = () => readAppData<{ china: CityBean[] }>('china.json')

const choose = (name: string) => navigator.pop(name)

/** Lets the user choose a city, and closes with its name. */
export function AzCitySelectPage({ current_city }: AzCitySelectPageProps) {
  // While they are missing, the page still offers the present city and the popular ones.
  const { china: cities } = useAppData(readCities).content ?? { china: [] }
  const [text, setText] = useState('')
  return (
    <PageScaffold bar={<CommonAppBar title="城市选择" flat />}>
      <SearchInputBar hint="请输入城市名或全拼" value={text} onChange={setText} className={styles.search} />
      <div className={styles.list}>
        {text ? (
          <FoundCities text={text} cities={cities} />
        ) : (
          <CityIndexList header={<UsualCities current={current_city} />} cities={cities} onChoose={choose} />
        )}
      </div>
    </PageScaffold>
  )
}

function UsualCities({ current }: { current: string | undefined }) {
  return (
    <div className={styles.usual}>
      {current && (
        <>
          <h2>当前城市</h2>
          <CityButtons names={[current]} />
        </>
      )}
      <h2>热门城市</h2>
      <CityButtons names={hotCities} />
    </div>
  )
}

function CityButtons({ names }: { names: string[] }) {
  return (
    <div className={styles.buttons}>
      {names.map((name) => (
        <DebouncedTapArea key={name} data-small className={styles.button} onTap={() => choose(name)}>
          {name}
        </DebouncedTapArea>
      ))}
    </div>
  )
}

/** Finds 杭州 and 大理 also by their full names, which other pages show: 杭州市, 大理白族自治州. */
const fits = ({ name, pinyin }: CityBean, typed: string) =>
  name.includes(typed) || typed.startsWith(name) || pinyin.includes(typed)

function FoundCities({ text, cities }: { text: string; cities: CityBean[] }) {
  // Keyboards begin with a capital letter, and separate the syllables while the user composes a word: Hang zhou, xi'an.
  const typed = text.toLowerCase().replace(/[\s'’]/g, '')
  const fitting = cities.filter((city) => fits(city, typed))
  const found = typed ? sortByPinyin(fitting) : []
  return (
    <div className={styles.found}>
      <CityRows cities={found} onChoose={choose} />
      {found.length === 0 && <p className={styles.none}>没找到相应的城市</p>}
    </div>
  )
}
