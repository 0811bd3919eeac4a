import { useState } from 'react'
import { OrderIdEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { SearchHistoryStore } from './SearchHistoryStore'
import { SearchSection } from './SearchSection'

const openResults = (search_key: string) => navigator.push(RouteTable.searchOrderResultPage, { search_key })

/** Asks a photographer which of his orders he looks for. */
export function OrderSearchPage() {
  const [text, setText] = useState('')
  const [words, setWords] = useState(SearchHistoryStore.orderSearches)
  const remember = (word: string) => {
    SearchHistoryStore.addOrderSearchWord(word)
    setWords(SearchHistoryStore.orderSearches())
  }
  // Searched on the page of the results.
  useEvent(OrderIdEvent, ({ orderId }) => {
    remember(orderId)
    setText(orderId)
  })

  const search = (word: string) => {
    if (word === '') return
    remember(word)
    openResults(word)
  }
  const openAgain = (word: string) => {
    openResults(word)
    setText(word)
  }
  const clear = () => {
    SearchHistoryStore.clearOrderSearches()
    setWords([])
  }
  const bar = (
    <SearchInputBar
      value={text}
      hint="订单号或客户昵称"
      autoFocus
      onChange={setText}
      onSearch={search}
      trailing={<CancelButton />}
    />
  )
  return (
    <PageScaffold bar={<TitleBar leading={null} middle={bar} flat />} scrolls>
      <SearchSection title="最近搜索" words={words.map((word) => ({ word }))} onTap={openAgain} onClear={clear} />
    </PageScaffold>
  )
}
