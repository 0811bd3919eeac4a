import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { ListState } from '@/core/bloc/states'
import type { CircleItem } from '@/models/entries/CircleItem'
import { CircleApi, circleListOptions } from './CircleApi'
import { circleBaseBloc } from './CircleBaseBloc'

/** The lists of circles, each with the `in_circles` that a circle needs to stand in it. */
const lists = {
  '/works/focus_circles/': '1',
  '/works/unfocus_circles/': '0',
  '/works/hot_circles/': undefined,
  '/works/one_circle_base/': undefined,
}

/** A list of circles. It stays true by itself when a circle is joined or left, wherever that happens. */
export class CircleListBloc extends PagedListBloc<CircleItem> {
  private readonly subscription

  constructor(path: keyof typeof lists) {
    super(new CircleApi(), path, circleListOptions)
    this.subscription = circleBaseBloc().stream.subscribe((state) => {
      if (state instanceof ListState) this.change((circles) => moveCircle(circles, state.value, lists[path]))
    })
  }

  override close() {
    this.subscription.unsubscribe()
    super.close()
  }
}

/** Each list may hold a record of its own for the same circle: the one that has just been changed takes its place. */
function moveCircle(circles: CircleItem[], moved: CircleItem, membership: string | undefined): CircleItem[] {
  const isMoved = (circle: CircleItem) => circle.circle_id === moved.circle_id
  if (membership === undefined) return circles.map((circle) => (isMoved(circle) ? moved : circle))
  const others = circles.filter((circle) => !isMoved(circle))
  return moved.in_circles === membership && circleListOptions.keep(moved) ? [moved, ...others] : others
}
