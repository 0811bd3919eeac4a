/*
 * Connects the rows of a comment bloc with the input field, the comment menu and the page of
 * replies. Posted and deleted comments arrive as events and are passed to the bloc, which changes
 * its rows; this component holds no list of its own.
 */
import type { ReactNode, RefObject } from 'react'
import { CommentGoneEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { CommentItem } from '@/models/entries/CommentItem'
import { useIsOnTop } from '@/ui/visual/AppPageRoute'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import type { CommentInput } from './CommentInputBar'
import { CommentItemView } from './CommentItemView'
import styles from './CommentList.module.css'
import type { CommentRow, ContentDetailBloc } from './ContentDetailBloc'
import { OtherWorksStrip } from './OtherWorksStrip'
import { CommentPostedEvent } from './postComment'
import { showCommentMenu } from './showCommentMenu'

interface CommentListProps {
  comments: ContentDetailBloc
  /** The comment field of the page. */
  input: RefObject<CommentInput | null>
  scroller: RefObject<HTMLDivElement | null>
  /** The entry itself. It shows at once, even if the comments fail to load. */
  header: ReactNode
}

/** A work, a story or an article, and below it what people say about it. */
export function CommentList({ comments, input, scroller, header }: CommentListProps) {
  const { entry } = comments
  // Decides where a posted reply goes. If another page covers this one, the reply is put first,
  // and the first reply is the one that shows below its top-level comment.
  const isOnTop = useIsOnTop()
  useEvent(CommentPostedEvent, ({ nid, comment }) => {
    if (nid === entry.id) comments.insertPosted(comment, isOnTop ? 'last' : 'first')
  })
  // Without a replyId the whole top-level comment goes, with its replies. Ids that the bloc
  // doesn't know change nothing.
  useEvent(CommentGoneEvent, ({ floorId, replyId }) => comments.forget(floorId, replyId))

  const buildRow = (row: CommentRow) => {
    if (row === 'none') {
      return (
        <button type="button" className={styles.none} onClick={() => comments.load(entry.id)}>
          还没有评论，快来抢沙发吧~
        </button>
      )
    }
    // The text 'none' is handled above, so what is left besides comments is the strip of works.
    if (!(row instanceof CommentItem)) return <OtherWorksStrip works={row.works} />
    return (
      <CommentItemView
        entry={entry}
        comment={row}
        hasDivider
        onTap={(comment) =>
          showCommentMenu(comment, {
            // This is the tapped comment, which can be the previewed reply and not the row itself.
            onReply: () => input.current?.open(comment),
            onDelete: () => comments.delete(comment),
          })
        }
        onOpenReplies={() =>
          navigator.push(RouteTable.homeCommentDetailPage, { model: row, nidModel: entry, comment2list_bloc: comments })
        }
      />
    )
  }
  return (
    <div ref={scroller} className={styles.scroller}>
      <RefreshListPage bloc={comments} loadKey={entry.id} scroller={scroller} header={header} buildItem={buildRow} />
    </div>
  )
}
