import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { entryListOptions } from '@/home/EntryList'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { CircleApi } from './CircleApi'

/** What is published in a circle, by `tag` and `status`. */
export class CircleWorksBloc extends PagedListBloc<FeedEntry> {
  constructor() {
    super(new CircleApi(), '/works/circles/', entryListOptions)
  }
}
