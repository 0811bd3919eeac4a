import { useEffect, useRef, useState } from 'react'
import { AppEvent, AppEventState, QVAppEventType } from '@/core/AppEventBloc'
import { useBlocListener } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import type { TabController } from '@/ui/visual/TabController'

/** Who has not seen yet that somebody he follows has published something. Outlives the page. */
let newsFor: string | undefined

const ownName = () => AppGlobals.currentUser?.username

/** The tab's number, as the badges of the app's events name it. */
const badge = 1

/**
 * Whether the followed users have something new: the dot beside their tab. Whoever comes to the tab gets it loaded by `load`.
 * Call `markSeen` when that happened otherwise.
 */
export function useFollowNews(tabs: TabController, followTab: number, load: () => void) {
  const [hasNews, setNews] = useState(newsFor !== undefined && newsFor === ownName())
  useBlocListener(AppGlobals.appEventBloc, (state) => {
    if (!(state instanceof AppEventState) || state.type !== QVAppEventType.showbadge || state.index !== badge) return
    newsFor = state.value === 1 ? ownName() : undefined
    setNews(newsFor !== undefined)
  })
  const markSeen = () => {
    if (hasNews) AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.showbadge, value: 0, index: badge }))
  }

  const before = useRef(tabs.state.index)
  useEffect(() => {
    const stop = tabs.subscribe(() => {
      const { index } = tabs.state
      if (index === before.current) return
      before.current = index
      if (index !== followTab || !hasNews) return
      load()
      markSeen()
    })
    return () => void stop()
  })
  return { hasNews, markSeen }
}
