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

/** Works of a circle in which the entry stands, too. */
interface OtherWorks {
  works: WorksItem[]
}

/** A floor; a word that there is none; what else there is to see. */
export type CommentRow = CommentItem | 'none' | OtherWorks

const pageSize = 20

/** The comments below an entry: its floors, newest first, each with its replies. */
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
   * Puts in what has just been posted, unless it is there: the server answers with the same comment when it was sent twice. A new
   * floor comes first, a reply where the page on which it was written shows it.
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

  /** Deletes a floor with its replies, or one reply. Tells whether it has gone. */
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

  /** Somebody has deleted it elsewhere. */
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

  /** From one of its circles, by chance. There are none beside an article. */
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
