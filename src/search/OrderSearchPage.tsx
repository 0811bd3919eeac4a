/*
 * Takes a search text for orders and pushes the result page with it, keeping a list of earlier
 * words below the field. The stored history and the `words` state are changed together, since the
 * list on screen is drawn from the state alone. Typed searches and those reported by
 * `OrderIdEvent` enter the history, while a tap on an old word does not.
 */
import { DeleteOutline } from 'antd-mobile-icons'
import { useState } from 'react'
import { OrderIdEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './OrderSearchPage.module.css'
import { SearchHistoryStore } from './SearchHistoryStore'

const openResults = (search_key: string) => navigator.push(RouteTable.searchOrderResultPage, { search_key })

/** Asks a photographer for the number or customer of an order, and opens the results. */
export function OrderSearchPage() {
  const [text, setText] = useState('')
  const [words, setWords] = useState(SearchHistoryStore.orderSearches)
  const remember = (word: string) => {
    SearchHistoryStore.addOrderSearchWord(word)
    // Read back instead of computed here, because the store decides whether a word is appended,
    // moved to the head or put in place of the first.
    setWords(SearchHistoryStore.orderSearches())
  }
  // A search that was made on the result page.
  useEvent(OrderIdEvent, ({ orderId }) => {
    remember(orderId)
    // The results are not opened from here, as that would push a second result page.
    setText(orderId)
  })

  const search = (word: string) => {
    // An empty field neither opens results nor leaves an empty row in the history.
    if (word === '') return
    remember(word)
    openResults(word)
  }
  const openAgain = (word: string) => {
    // Skips `remember`, so the rows keep their order when one of them is tapped.
    openResults(word)
    setText(word)
  }
  const clear = () => {
    SearchHistoryStore.clearOrderSearches()
    setWords([])
  }
  const bar = (
    <SearchInputBar
      className={styles.bar}
      height={30}
      value={text}
      autoFocus
      onChange={setText}
      onSearch={search}
      trailing={<CancelButton />}
    />
  )
  return (
    <PageScaffold bar={<TitleBar leading={null} middle={bar} flat />} scrolls>
      <div className={styles.heading}>
        <h2>最近搜索</h2>
        <DebouncedTapArea data-small aria-label="清空最近搜索" onTap={clear}>
          <DeleteOutline fontSize={rem(24)} />
        </DebouncedTapArea>
      </div>
      {words.map((word, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a full list may have a word twice
        <DebouncedTapArea key={index} data-small className={styles.word} onTap={() => openAgain(word)}>
          {word}
        </DebouncedTapArea>
      ))}
    </PageScaffold>
  )
}
