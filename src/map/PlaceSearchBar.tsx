/*
 * Shows the city beside the search field. A tap on the city opens the city page and passes the
 * chosen name to `onCity`; the field's own props go on to `SearchInputBar` unchanged.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { type SearchBarDelegate, SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './PlaceSearchBar.module.css'

interface PlaceSearchBarProps extends SearchBarDelegate {
  hint: string
  value?: string
  /**
   * Undefined or empty while no city is known: the button then asks for one.
   */
  city: string | undefined
  onCity: (name: string) => void
}

/** The bar of the pages that look for a place: the city, and the word to look for in it. */
export function PlaceSearchBar({ city, onCity, ...field }: PlaceSearchBarProps) {
  const switchCity = async () => {
    const name = await navigator.push(RouteTable.azCitySelectPage, { current_city: city })
    // Without a name as the result, the present city stays.
    if (typeof name === 'string') onCity(name)
  }
  return (
    <TitleBar
      middle={
        <div className={styles.middle}>
          <DebouncedTapArea data-small className={styles.city} onTap={switchCity}>
            <span>{city || '选择城市'}</span>
          </DebouncedTapArea>
          <SearchInputBar {...field} height={30} className={styles.field} />
        </div>
      }
    />
  )
}
