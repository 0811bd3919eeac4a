import { applyUserSession } from '@/auth/userSession'
import { eventBus, ProfileChangedEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { SpinnerAnimation } from '@/ui/dialogs/SpinnerAnimation'

/** Switches between photographer and customer mode: photographers can also book others. */
export function switchUserMode() {
  SpinnerAnimation.show(() => {
    const user = AppGlobals.currentUser
    if (!user) return
    user.localType = user.localType === '1' ? '0' : '1'
    applyUserSession(user)
    eventBus.fire(new ProfileChangedEvent(user.localType))
  })
}
