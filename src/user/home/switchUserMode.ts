import { applyUserSession } from '@/auth/userSession'
import { eventBus, ProfileChangedEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { SpinnerAnimation } from '@/ui/dialogs/SpinnerAnimation'

/** A photographer may also be a customer of others. */
export function switchUserMode() {
  SpinnerAnimation.show(() => {
    const user = AppGlobals.currentUser
    if (!user) return
    user.localType = user.localType === '1' ? '0' : '1'
    applyUserSession(user)
    eventBus.fire(new ProfileChangedEvent(user.localType))
  })
}
