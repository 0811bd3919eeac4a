/*
 * Shows words on a page of their own and hands the chosen one to a callback. `openItemColumn`
 * pushes the page, and a tap closes it before word and index are reported.
 */
import { navigator, PageRouteType } from '@/core/navigator'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './ItemColumnView.module.css'

interface ItemColumnViewProps {
  /**
   * Must be distinct: they serve as React keys, and in `['a', 'b', 'a']` the last word would
   * report index 0.
   */
  items: readonly string[]
  onChosen: (item: string, index: number) => void
}

/** A page with a few words to choose from. */
function ItemColumnView({ items, onChosen }: ItemColumnViewProps) {
  const choose = (item: string) => {
    // Goes first, or it would remove a page that `onChosen` opens.
    navigator.pop()
    onChosen(item, items.indexOf(item))
  }
  return (
    <PageScaffold bar={<CommonAppBar flat />} scrolls>
      <ul className={styles.column}>
        {items.map((item) => (
          <li key={item}>
            <DebouncedTapArea onTap={() => choose(item)}>{item}</DebouncedTapArea>
          </li>
        ))}
      </ul>
    </PageScaffold>
  )
}

/** Opens the page, which slides in from below. */
export const openItemColumn = (props: ItemColumnViewProps) =>
  navigator.pushPage(<ItemColumnView {...props} />, { transition: PageRouteType.downToUp })
