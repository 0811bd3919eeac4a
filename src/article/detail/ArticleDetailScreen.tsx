/*
 * Puts the page of an article together from content that is prepared once: the header gets the
 * opening text and the first picture, the body gets the blocks. If the header reports that the
 * opening does not fit, the body repeats it in full. `from` decides the frame: the content either
 * stands alone in a scrolling box or becomes the header of the comment list. In both cases the
 * same `scroller` ref serves the cover bar, the docking and the pictures.
 */
import { useRef, useState } from 'react'
import { CommentEntryRow } from '@/article/comments/CommentEntryRow'
import { type CommentInput, CommentInputBar } from '@/article/comments/CommentInputBar'
import { CommentList } from '@/article/comments/CommentList'
import { ContentDetailBloc } from '@/article/comments/ContentDetailBloc'
import { useOwned } from '@/core/bloc/useBloc'
import type { ArticleItem } from '@/models/entries/ArticleItem'
import { FollowButton } from '@/people/FollowButton'
import { showUserHome } from '@/people/openUserHome'
import { useFollowed } from '@/people/useFollowed'
import { SharePanel } from '@/share/SharePanel'
import { CoverBar } from '@/ui/visual/CoverBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { EntryAuthorRow, timeAndPlace } from '@/works/EntryAuthorRow'
import { EntryCounts } from '@/works/EntryCounts'
import { isOwnEntry } from '@/works/entryMenu'
import { useCounts } from '@/works/useCounts'
import { ArticleBodyView } from './ArticleBodyView'
import styles from './ArticleDetailScreen.module.css'
import { ArticleHeader } from './ArticleHeader'
import { articleParts } from './articleParts'
import { useClosingWith } from './useClosingWith'
import { useDocking } from './useDocking'
import { useWayToComments } from './useWayToComments'

interface ArticleDetailScreenProps {
  model: ArticleItem
  /** Which part of its card was tapped. Left out for the author's preview, which has no comments yet. */
  from?: 'detail' | 'comment'
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/articleDetailPage': ArticleDetailScreenProps
  }
}

/** An article in full, with what people say about it. */
export function ArticleDetailScreen({ model, from }: ArticleDetailScreenProps) {
  const isPreview = from === undefined
  // Also false for the user's own article: it gets no row with a follow button, and the bar shows
  // the title instead.
  const hasAuthor = !isPreview && !isOwnEntry(model)
  const comments = useOwned(() => new ContentDetailBloc(model))
  // Computed from the first `model` only. A later one would change the title but not the blocks.
  const [content] = useState(() => articleParts(model))
  // Goes from false to true and never back. The header may report the cut after each of its
  // renders; setting true again changes nothing, so this does not loop.
  const [isCut, setCut] = useState(false)
  const scroller = useRef<HTMLDivElement>(null)
  const cover = useRef<HTMLDivElement>(null)
  // This ref stays null in the preview and for the user's own article, where the row is not
  // rendered. The two below stay null in the preview.
  const author = useRef<HTMLDivElement>(null)
  const entryRow = useRef<HTMLDivElement>(null)
  const input = useRef<CommentInput>(null)
  useFollowed(model)
  useClosingWith(model)
  useDocking(author, scroller)
  // Hooks have to run on every render, so the condition is passed as an argument instead of
  // standing around the call.
  useWayToComments(from === 'comment', entryRow, scroller)

  // Used in one of two frames below, never in both, so that each ref inside it belongs to a single
  // element.
  const article = (
    <>
      <ArticleHeader
        ref={cover}
        article={model}
        cover={content.pictures[0]}
        opening={content.opening}
        onCut={() => setCut(true)}
      />
      {hasAuthor && (
        <div ref={author} className={styles.author}>
          <EntryAuthorRow
            className={styles.row}
            entry={model}
            subtitle={timeAndPlace(model)}
            onAvatarTap={() => showUserHome(model.username, model.nickname)}
            action={<FollowButton look="entry" user={model} />}
          />
        </div>
      )}
      <ArticleBodyView article={model} content={content} hasOpening={isCut} scroller={scroller} />
    </>
  )
  return (
    <PageScaffold
      bottom={
        !isPreview && (
          <CommentInputBar ref={input} entry={model}>
            <EntryCounts entry={model} />
          </CommentInputBar>
        )
      }
    >
      <CoverBar
        title={hasAuthor ? '' : (model.title ?? '')}
        scroller={scroller}
        cover={cover}
        onShare={isPreview ? undefined : () => SharePanel.share(model)}
      />
      {isPreview ? (
        <div ref={scroller} className={styles.preview}>
          {article}
        </div>
      ) : (
        <CommentList
          comments={comments}
          input={input}
          scroller={scroller}
          header={
            <>
              {article}
              <div ref={entryRow} className={styles.comments}>
                <CommentCount article={model} />
                <CommentEntryRow onTap={() => input.current?.open()} />
              </div>
            </>
          }
        />
      )}
    </PageScaffold>
  )
}

/**
 * Calls `useCounts` here and not in the screen, so that a render which the hook causes stays
 * within this line.
 */
function CommentCount({ article }: { article: ArticleItem }) {
  useCounts(article)
  // The count is a string. A missing or empty one becomes '0', which hides the line, while '12'
  // shows 共12条评论.
  const count = article.commented_cnt || '0'
  return count === '0' ? null : <p className={styles.count}>共{count}条评论</p>
}
