import { requireLogin } from '@/auth/requireLogin'
import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { ListQueryEvent } from '@/core/bloc/events'
import { InitialState, ListState } from '@/core/bloc/states'
import { oneAtATime } from '@/core/oneAtATime'
import { AppGlobals } from '@/models/AppGlobals'
import type { CircleItem } from '@/models/entries/CircleItem'
import { ApiClient } from '@/net/ApiClient'

/**
 * Joins and leaves circles, for the whole app. After the server's yes the circle is changed in place, and a `ListState`
 * names it (`value`) and says what holds from then on (`extra`: 1 joined, 0 left). Lists find it by its `circle_id`.
 */
export class CircleBaseBloc extends AppBloc {
  private sequence = 0

  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof ListQueryEvent)) return
    const circle = event.value as CircleItem
    const joins = event.number === 1
    const request = { tag: circle.circle_name, focus: joins ? '1' : '0' }
    const response = await ApiClient.post('/works/circles_base/', request, { toast: true })
    if (!response.ok) return
    circle.in_circles = request.focus
    circle.num = String(Math.max(0, (Number(circle.num) || 0) + (joins ? 1 : -1)))
    yield new ListState({ value: circle, extra: event.number, sequence: this.sequence++ })
  }
}

/** The app's one holder; `src/app` makes it. */
export const circleBaseBloc = () => AppGlobals.circleBaseBloc as CircleBaseBloc

const runMembership = oneAtATime()

/** Joins a circle, or leaves it. A guest gets to the login instead. */
export const toggleMembership = (circle: CircleItem) =>
  requireLogin(() =>
    runMembership(() =>
      circleBaseBloc().add(new ListQueryEvent({ value: circle, number: circle.in_circles === '1' ? 0 : 1 })),
    ),
  )
