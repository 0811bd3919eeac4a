import { useEffect, useRef } from 'react'
import { AppEvent, QVAppEventType } from '@/core/AppEventBloc'
import { useSubject } from '@/core/useSubject'
import { AppGlobals } from '@/models/AppGlobals'
import type { TabController } from '@/ui/visual/TabController'

/** The tab's number, as the badges of the app's events name it. */
const badge = 1

/**
 * Whether the followed users have something new: the dot beside their tab. Whoever comes to the tab gets it loaded by `load`.
 * Call `markSeen` when that happened otherwise.
 */
export function useFollowNews(tabs: TabController, followTab: number, load: () => void) {
  const hasNews = useSubject(AppGlobals.appEventBloc.badges, (badges) => Number(badges[badge]) > 0)
  const markSeen = () => {
    if (hasNews) AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.showbadge, value: 0, index: badge }))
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
