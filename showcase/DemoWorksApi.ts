import { record } from '@/models/decodeRecord'
import { WorksItem } from '@/models/entries/WorksItem'
import { byUsername, PagedApi } from '@/net/PagedApi'

/** Works of the demo accounts, asked for by username. */
export class DemoWorksApi extends PagedApi<WorksItem> {
  protected readonly lists = { '/usr/works_show/': { read: record(WorksItem), query: byUsername } }
}
