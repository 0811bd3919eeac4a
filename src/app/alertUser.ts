import { endUserSession } from '@/auth/userSession'
import type { AlertEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'

/**
 * Shows a message from the server on whatever page is open. If it ends the session, the login page opens below it: the next request would
 * lead there anyway.
 */
export function alertUser({ text, endsSession }: AlertEvent) {
  if (endsSession) {
    // A request may have noticed the end of the session first, and told the user.
    if (!AppGlobals.currentUser) return
    endUserSession()
  }
  ConfirmDialog.show(text)
}
