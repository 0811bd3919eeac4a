/*
 * Lets the user type a word or tap a recent or suggested one, and pops the page with it as the
 * result. Whoever pushed the route receives that word and runs the search; the page itself neither
 * searches nor adds to the history.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { CancelButton } from '@/ui/bars/CancelButton'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { searchHint } from './askForSearch'
import { SearchHistoryStore } from './SearchHistoryStore'
import { SearchSection } from './SearchSection'
import { useSuggestions } from './useSuggestions'

interface SearchInputPageProps {
  /** Searched for if nothing is typed. */
  hint_text?: string
}

/**
 * Merges into the navigator's own interface, which ties the arguments of this route to the props
 * of the page.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/searchPage': SearchInputPageProps
  }
}

const choose = (word: string) => navigator.pop(word)

/** Asks what to search for, and closes with the word. */
export function SearchInputPage({ hint_text }: SearchInputPageProps) {
  const submit = (typed: string) => {
    // An empty text falls back to `hint_text`. With neither, the page stays open: `searchHint` is
    // only a placeholder and is not searched for.
    const word = typed || hint_text
    if (word) choose(word)
  }
  const bar = <SearchInputBar hint={hint_text ?? searchHint} autoFocus onSearch={submit} trailing={<CancelButton />} />
  return (
    <PageScaffold bar={<TitleBar leading={null} middle={bar} flat />} scrolls>
      <SearchHistoryList />
    </PageScaffold>
  )
}

/** Recent searches of the user, popular photographers nearby, and popular searches. */
function SearchHistoryList() {
  const [recent, setRecent] = useState(SearchHistoryStore.searchRecords)
  const suggestions = useSuggestions()
  const forget = () => {
    SearchHistoryStore.clearSearches()
    // The list is a copy in state, so clearing the store alone would leave the old words on
    // screen.
    setRecent([])
  }
  return (
    <>
      <SearchSection
        title="最近搜索"
        words={recent.map(({ searchKey, date }) => ({ word: searchKey, note: date }))}
        onTap={choose}
        onClear={forget}
      />
      {suggestions.map(({ title, words }) => (
        <SearchSection key={title} title={title} words={words} onTap={choose} />
      ))}
    </>
  )
}
