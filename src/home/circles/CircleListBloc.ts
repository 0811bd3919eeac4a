import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { eventBus } from '@/core/eventBus'
import { hasImages } from '@/models/decodeRecord'
import type { CircleItem } from '@/models/entries/CircleItem'
import { CircleApi } from './CircleApi'
import { CircleChangedEvent } from './toggleMembership'

/** The lists of circles, each with the `in_circles` that its circles must have. Undefined: any. */
const lists = {
  '/works/focus_circles/': '1',
  '/works/unfocus_circles/': '0',
  '/works/hot_circles/': undefined,
  '/works/one_circle_base/': undefined,
}

/** A list of circles, which updates itself when a circle is joined or left on any page. */
export class CircleListBloc extends PagedListBloc<CircleItem> {
  private readonly subscription

  constructor(path: keyof typeof lists) {
    // Among the joined and the other circles, those without a picture are left out.
    const keep = lists[path] === undefined ? undefined : hasImages
    super(new CircleApi(), path, { idOf: (circle) => circle.circle_name, keep })
    this.subscription = eventBus
      .on(CircleChangedEvent)
      .subscribe(({ circle }) => this.change((circles) => takeCircle(circles, circle, lists[path])))
  }

  override close() {
    this.subscription.unsubscribe()
    super.close()
  }
}

/** Each list may have a record of its own for the same circle: the changed one replaces it. */
function takeCircle(circles: CircleItem[], changed: CircleItem, membership: string | undefined): CircleItem[] {
  const isChanged = (circle: CircleItem) => circle.circle_name === changed.circle_name
  const isKnown = circles.some(isChanged)
  if (membership === undefined || (isKnown && changed.in_circles === membership)) {
    return circles.map((circle) => (isChanged(circle) ? changed : circle))
  }
  if (isKnown) return circles.filter((circle) => !isChanged(circle))
  return changed.in_circles === membership && hasImages(changed) ? [changed, ...circles] : circles
}
