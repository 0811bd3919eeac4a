import { useEffect, useRef } from 'react'
import { useSubject } from '@/core/useSubject'
import { badges, followBadge, setBadge } from '@/models/mainTabs'
import type { TabController } from '@/ui/visual/TabController'

/**
 * Whether followed users have published something new, for the dot beside their tab. When the user then selects the tab, `load` is called.
 * Call `markSeen` if the list has loaded in another way.
 */
export function useFollowNews(tabs: TabController, followTab: number, load: () => void) {
  const hasNews = useSubject(badges, (badges) => Number(badges[followBadge]) > 0)
  const markSeen = () => {
    if (hasNews) setBadge(followBadge, 0)
  }

  const before = useRef(tabs.state.index)
  useEffect(() => {
    const subscription = tabs.states.subscribe(({ index }) => {
      if (index === before.current) return
      before.current = index
      if (index !== followTab || !hasNews) return
      load()
      markSeen()
    })
    return () => subscription.unsubscribe()
  })
  return { hasNews, markSeen }
}
