import type { RefObject } from 'react'
import { AppGlobals } from '@/models/AppGlobals'

/** Props of the lists on a user's page. */
export interface UserTabProps {
  username: string
  /** The element of the page that scrolls. */
  scroller: RefObject<HTMLElement | null>
  /** Called when the user pulls the list down: the numbers above it load anew, too. */
  onPulled: () => void
}

export const isOwnName = (username: string) => username === AppGlobals.currentUser?.username

/** "您" or "他", for the text of an empty list. */
export const whoOf = (username: string) => (isOwnName(username) ? '您' : '他')
