import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { oneAtATime } from '@/core/oneAtATime'
import { ArticleItem } from '@/models/entries/ArticleItem'
import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import type { WorksItem } from '@/models/entries/WorksItem'
import { showToast } from '@/platform/showToast'
import { fetchCircleWorks } from '@/works/circleRequests'
import { CommentSource } from './CommentSource'
import { countComments } from './countComments'
import { deleteComment } from './deleteComment'

/** Other works from a circle of the entry. */
interface OtherWorks {
  works: WorksItem[]
}

/** A top-level comment, the note that there is none, or the strip of other works. */
export type CommentRow = CommentItem | 'none' | OtherWorks

const pageSize = 20

/** The comments below an entry: top-level comments, newest first, each with its replies. */
export class ContentDetailBloc extends PagedListBloc<CommentItem> {
  private readonly comments: CommentSource
  private readonly others: OtherWorks
  private readonly oneDeletion = oneAtATime()

  constructor(readonly entry: FeedEntry) {
    const source = new CommentSource()
    const others: OtherWorks = { works: [] }
    super(source, '/comments/comment_area/', {
      idOf: ({ floor_id }) => floor_id,
      arrange: (floors) => {
        const rows: CommentRow[] = floors.length > 0 ? floors : ['none']
        return others.works.length > 0 ? rows.toSpliced(pageSize, 0, others) : rows
      },
    })
    this.comments = source
    this.others = others
  }

  /**
   * Inserts a new comment, unless the list has it already: if a comment was sent twice, the server answers with the same one. A
   * top-level comment comes first. The place of a reply depends on the page on which it was written.
   */
  insertPosted(comment: CommentItem, replyPlace: 'first' | 'last' = 'last') {
    const { floor_id, sub_floor_id } = comment
    this.change((floors) => {
      if (sub_floor_id === undefined) {
        return floors.some((floor) => floor.floor_id === floor_id)
          ? undefined
          : [this.comments.keep(comment), ...floors]
      }
      const floor = this.comments.find(floor_id)
      const replies = floor?.sub_floor ?? []
      if (!floor || replies.some((reply) => reply.sub_floor_id === sub_floor_id)) return undefined
      floor.sub_floor = replyPlace === 'first' ? [comment, ...replies] : [...replies, comment]
      return floors
    })
  }

  /** Deletes a top-level comment with its replies, or one reply. Tells whether that worked. */
  async delete(comment: CommentItem): Promise<boolean> {
    let hasGone = false
    await this.oneDeletion(async () => {
      const response = await deleteComment(this.entry, comment)
      hasGone = response.ok
      if (hasGone) this.remove(comment)
      else showToast(response.reasonOr('操作失败'))
    }, comment)
    return hasGone
  }

  /** Removes a comment that was deleted elsewhere. */
  forget(floorId: number | undefined, replyId?: number) {
    const floor = this.comments.find(floorId)
    const gone = replyId === undefined ? floor : floor?.sub_floor?.find((reply) => reply.sub_floor_id === replyId)
    if (gone) this.remove(gone)
  }

  private remove(comment: CommentItem) {
    const { floor_id, sub_floor_id, sub_floor = [] } = comment
    countComments(this.entry, -1 - sub_floor.length)
    if (sub_floor_id === undefined) {
      this.comments.drop(floor_id)
      return this.drop(comment)
    }
    this.change((floors) => {
      const floor = this.comments.find(floor_id)
      if (floor) floor.sub_floor = floor.sub_floor?.filter((reply) => reply.sub_floor_id !== sub_floor_id)
      return floors
    })
  }

  override load(key?: unknown) {
    this.loadOthers()
    return super.load(key)
  }

  /** Loads other works from a random circle of the entry. Not for articles. */
  private async loadOthers() {
    const { circles, id: nid } = this.entry
    const tag = circles[Math.floor(Math.random() * circles.length)]
    if (this.entry instanceof ArticleItem || tag === undefined) return
    const works = await fetchCircleWorks({ tag, status: '1', nid })
    if (!works) return
    this.others.works = works
    this.arrangeAnew()
  }
}
