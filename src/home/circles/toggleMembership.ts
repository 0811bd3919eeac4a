import { requireLogin } from '@/auth/requireLogin'
import { eventBus } from '@/core/eventBus'
import { oneAtATime } from '@/core/oneAtATime'
import type { CircleItem } from '@/models/entries/CircleItem'
import { ApiClient } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'

/**
 * The signed-in user has joined or left a circle, or its works have changed. Pages that show the circle replace their record by this one.
 */
export class CircleChangedEvent {
  constructor(readonly circle: CircleItem) {}
}

const run = oneAtATime()

/** Joins a circle, or leaves it. Guests get the login instead. */
export const toggleMembership = (circle: CircleItem) =>
  requireLogin(() => run(() => join(circle, circle.in_circles !== '1'), circle.circle_name))

async function join(circle: CircleItem, joins: boolean) {
  const request = { tag: circle.circle_name, focus: joins ? '1' : '0' }
  const response = await ApiClient.post('/works/circles_base/', request, { toast: true })
  tellRefusal(response)
  if (!response.ok) return
  circle.in_circles = request.focus
  circle.num = String(Math.max(0, (Number(circle.num) || 0) + (joins ? 1 : -1)))
  eventBus.fire(new CircleChangedEvent(circle))
}
