import type { RefObject } from 'react'
import { AppGlobals } from '@/models/AppGlobals'

/** What the lists of a user's page get from it. */
export interface UserTabProps {
  username: string
  /** That of the page. */
  scroller: RefObject<HTMLElement | null>
  /** The figures above the list may be old, too. */
  onPulled: () => void
}

export const isOwnName = (username: string) => username === AppGlobals.currentUser?.username

/** "您" or "他", before what is missing. */
export const whoOf = (username: string) => (isOwnName(username) ? '您' : '他')
