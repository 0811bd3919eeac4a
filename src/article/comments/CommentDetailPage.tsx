import { useRef } from 'react'
import { useBlocState } from '@/core/bloc/useBloc'
import { CommentGoneEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { useEvent } from '@/core/useEvent'
import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { TitleBar } from '@/ui/bars/TitleBar'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { ListLayout } from '@/ui/visual/ListLayout'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './CommentDetailPage.module.css'
import { type CommentInput, CommentInputBar } from './CommentInputBar'
import { CommentItemView } from './CommentItemView'
import type { ContentDetailBloc } from './ContentDetailBloc'
import { showCommentMenu } from './showCommentMenu'

interface CommentDetailPageProps {
  /** The top-level comment. */
  model: CommentItem
  nidModel: FeedEntry
  /** The holder of the entry's page. That page stays open under this one, so changes show on both. */
  comment2list_bloc: ContentDetailBloc
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/homeCommentDetailPage': CommentDetailPageProps
  }
}

/** A top-level comment with all its replies. */
export function CommentDetailPage({ model, nidModel, comment2list_bloc: comments }: CommentDetailPageProps) {
  const scroller = useRef<HTMLDivElement>(null)
  const input = useRef<CommentInput>(null)
  const isHere = rememberPlace(usePageKey())
  useBlocState(comments)
  const { sub_floor: replies = [] } = model
  useEvent(CommentGoneEvent, ({ floorId, replyId }) => {
    if (floorId === model.floor_id && replyId === undefined && isHere()) navigator.pop()
  })

  const remove = async (comment: CommentItem) => {
    const hasGone = await comments.delete(comment)
    const isOver = comment === model || model.sub_floor?.length === 0
    if (hasGone && isOver && isHere()) navigator.pop()
  }
  const view = (comment: CommentItem, hasDivider: boolean) => (
    <CommentItemView
      entry={nidModel}
      comment={comment}
      hasDivider={hasDivider}
      onTap={(tapped) =>
        showCommentMenu(tapped, { onReply: () => input.current?.open(tapped), onDelete: () => remove(tapped) })
      }
    />
  )
  return (
    <PageScaffold
      bar={<TitleBar title={<span className={styles.title}>回复({replies.length})</span>} />}
      bottom={<CommentInputBar ref={input} entry={nidModel} floor={model} />}
    >
      <div ref={scroller} className={styles.scroller}>
        {view(model, false)}
        <hr className={styles.band} />
        <h2 className={styles.header}>全部回复</h2>
        <ListLayout items={replies} scroller={scroller} buildItem={(reply) => view(reply, true)} />
      </div>
    </PageScaffold>
  )
}
