import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { entryListOptions } from '@/works/EntryList'
import { CircleApi } from './CircleApi'

/** What is published in a circle, by `tag` and `status`. */
export class CircleWorksBloc extends PagedListBloc<FeedEntry> {
  constructor() {
    super(new CircleApi(), '/works/circles/', entryListOptions)
  }
}
