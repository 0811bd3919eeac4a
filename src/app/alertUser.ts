import { endUserSession } from '@/auth/userSession'
import type { AlertEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'

/**
 * Tells what the server wants the user to know, whichever page is open. Why a session has ended is told at the login page:
 * the next request would lead there anyway.
 */
export function alertUser({ text, endsSession }: AlertEvent) {
  if (endsSession) {
    // A request may have met the end of the session before, and told it.
    if (!AppGlobals.currentUser) return
    endUserSession()
  }
  ConfirmDialog.show(text)
}
