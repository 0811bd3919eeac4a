import type { PageSource } from '@/core/bloc/PagedListBloc'
import { EntryDeletedEvent, eventBus } from '@/core/eventBus'
import { HomeApi } from '@/home/HomeApi'
import type { CommentItem } from '@/models/entries/CommentItem'
import { showToast } from '@/platform/showToast'

/** Loads the top-level comments of an entry. A later load updates the same records: the page of replies may show one of them. */
export class CommentSource implements PageSource<CommentItem> {
  private readonly api = new HomeApi()
  private readonly floors = new Map<number | undefined, CommentItem>()

  async fetchPage(...request: Parameters<HomeApi['fetchPage']>) {
    const page = await this.api.fetchPage(...request)
    if (this.api.hasGone) {
      showToast(this.api.refusal ?? '内容已删除')
      eventBus.fire(new EntryDeletedEvent(String(request[2])))
    }
    return page && { ...page, entries: page.entries.map((floor) => this.keep(floor)) }
  }

  keep(floor: CommentItem): CommentItem {
    const known = Object.assign(this.floors.get(floor.floor_id) ?? floor, floor)
    this.floors.set(floor.floor_id, known)
    return known
  }

  drop(floor_id: number | undefined) {
    this.floors.delete(floor_id)
  }

  find = (floor_id: number | undefined) => this.floors.get(floor_id)
}
