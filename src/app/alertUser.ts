import { endUserSession } from '@/auth/userSession'
import { AppEventState, QVAppEventType } from '@/core/AppEventBloc'
import type { BlocStateBase } from '@/core/bloc/AppBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'

/**
 * Tells what the server wants the user to know, whichever page is open. Why a session has ended is told at the login page:
 * the next request would lead there anyway.
 */
export function alertUser(state: BlocStateBase) {
  if (!(state instanceof AppEventState) || state.type !== QVAppEventType.alert) return
  if (state.endsSession) {
    // A request may have met the end of the session before, and told it.
    if (!AppGlobals.currentUser) return
    endUserSession()
  }
  ConfirmDialog.show(String(state.value))
}
