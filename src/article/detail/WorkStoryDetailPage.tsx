/*
 * Shows a single work or story on its own page, with the author in the bar, the content and the
 * comments in one scrolling list, and the comment field with the counts at the bottom. The page
 * owns the bloc of the comments, and two refs tie its parts together: through `input`, a row in
 * the list's header opens the field at the bottom, and `scroller` is shared by the list and the
 * body. In the bar, a work has a button to book it, a story one to follow its author.
 */
import { useRef } from 'react'
import { BookingSource } from '@/agreed/BookingSource'
import { CommentEntryRow } from '@/article/comments/CommentEntryRow'
import { type CommentInput, CommentInputBar } from '@/article/comments/CommentInputBar'
import { CommentList } from '@/article/comments/CommentList'
import { ContentDetailBloc } from '@/article/comments/ContentDetailBloc'
import { requireLogin } from '@/auth/requireLogin'
import { useOwned } from '@/core/bloc/useBloc'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { FollowButton } from '@/people/FollowButton'
import { openUserHome, showUserHome } from '@/people/openUserHome'
import { useFollowed } from '@/people/useFollowed'
import { SharePanel } from '@/share/SharePanel'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { EntryAuthorRow, timeAndPlace } from '@/works/EntryAuthorRow'
import { EntryCounts } from '@/works/EntryCounts'
import { isOwnEntry } from '@/works/entryMenu'
import { openSeries } from '@/works/openSeries'
import { useClosingWith } from './useClosingWith'
import { WorkStoryDetailBody } from './WorkStoryDetailBody'
import styles from './WorkStoryDetailPage.module.css'

interface WorkStoryDetailPageProps {
  model: WorksItem | StoryItem
  from?: 'detail' | 'comment'
}

/**
 * Declaration merging adds this route to the navigator's own interface, so the type of its
 * arguments stays next to the page that takes them.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/homeWorkStoryCommentDetailPage': WorkStoryDetailPageProps
  }
}

/** One work or one story, with what people say about it. */
export function WorkStoryDetailPage({ model }: WorkStoryDetailPageProps) {
  const comments = useOwned(() => new ContentDetailBloc(model))
  const scroller = useRef<HTMLDivElement>(null)
  const input = useRef<CommentInput>(null)
  useFollowed(model)
  // It compares ids, so the deletion of another entry leaves this page open.
  useClosingWith(model)

  /** Shares a copy, because `shareKind` of the record itself tells by which link the user has found this page. */
  const share = (shareKind?: WorksItem['shareKind']) =>
    requireLogin(() => SharePanel.share(model instanceof WorksItem ? WorksItem.of({ ...model, shareKind }) : model))

  return (
    <PageScaffold
      bar={
        <TitleBar
          middle={
            <EntryAuthorRow
              className={styles.author}
              entry={model}
              subtitle={timeAndPlace(model)}
              onAvatarTap={() => openUserHome(model.username, model.nickname)}
              action={
                model instanceof StoryItem ? <FollowButton look="entry" user={model} /> : <BookButton work={model} />
              }
            />
          }
        />
      }
      bottom={
        <CommentInputBar ref={input} entry={model}>
          <EntryCounts entry={model} onShareTap={() => share()} />
        </CommentInputBar>
      }
    >
      <CommentList
        comments={comments}
        input={input}
        scroller={scroller}
        header={
          <>
            <WorkStoryDetailBody entry={model} scroller={scroller} onShareRebate={() => share('recommended')} />
            <CommentEntryRow onTap={() => input.current?.open()} />
          </>
        }
      />
    </PageScaffold>
  )
}

/** Opens the series of a work, to book it. Without a series, it opens the photographer's page. */
function BookButton({ work }: { work: WorksItem }) {
  // The author has no use for booking an own work, so the bar then has no button.
  if (isOwnEntry(work)) return null
  const { relate_id, shareKind, shareUser } = work
  const book = () => {
    // An empty id counts as missing, too. Returning here means that `openSeries` below gets only a
    // real id.
    if (!relate_id) return showUserHome(work.username, work.nickname)
    // Only a recommendation promises cashback.
    const isPromised = shareKind === 'recommended'
    // A work that came with `shareKind` 'recommended' passes on the friends' link as its source
    // and `shareUser` as the one who shared it. With another kind, or none, the object is empty,
    // so that `shareUser` is not passed on even if it is set.
    openSeries(relate_id, isPromised ? { activityType: BookingSource.friendsLink, share_user: shareUser } : {})
  }
  return (
    <PillButton width={53} height={24} size={11} color={colors.gold} onTap={book}>
      预约
    </PillButton>
  )
}
