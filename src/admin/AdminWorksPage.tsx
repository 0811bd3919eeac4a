/*
 * Three staff pages list a user's works, stories and photo services, and share one generic page
 * that differs by path, id, filter, event and item. The shared page owns a paged bloc, loads it by
 * the user's name, and loads it again when the event of its kind fires. Works and stories open the
 * same detail page, which fires that event after deletions and on the way back; services open a
 * page of their own.
 */
import type { ReactNode } from 'react'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { type EventClass, SeriesChangedEvent, StoriesChangedEvent, WorksChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { useEvent } from '@/core/useEvent'
import { hasImages } from '@/models/decodeRecord'
import type { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import type { UserProfile } from '@/models/UserProfile'
import { UserHomeApi } from '@/people/UserHomeApi'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { SeriesManageCard } from '@/user/home/SeriesManageCard'
import { whoOf } from '@/user/home/UserTab'
import { AdminSeriesDetailPage } from './AdminSeriesDetailPage'
import { AdminWorksDetailPage } from './AdminWorksDetailPage'
import { AdminWorksItem } from './AdminWorksItem'

/**
 * The title is made by the page that pushes the route, and the lists show it unchanged.
 */
interface UserContentPageProps {
  title: string
  /** The author of the entries. */
  userModel: UserProfile
}

/**
 * The three paths take the same arguments, which lets the user page open any of them with one
 * call.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/adminWorksPage': UserContentPageProps
    '/adminSeriesPage': UserContentPageProps
    '/adminStoryPage': UserContentPageProps
  }
}

/**
 * The first half of the text for an empty list; the caller adds the kind, such as 故事哦~. A missing
 * username becomes an empty string before `whoOf` sees it.
 */
const startOf = ({ userModel: { username = '' } }: UserContentPageProps) => `${whoOf(username)}还没有发布`

/**
 * `Entry` ties the callbacks together: what the bloc loads is what `idOf`, `keep` and `buildItem`
 * receive.
 */
interface UserContentProps<Entry> extends UserContentPageProps {
  path: string
  /**
   * Tells entries apart. Works and stories use `id`, services `spu_id`.
   */
  idOf: (entry: Entry) => unknown
  /**
   * Decides which loaded entries the list shows. Works set none, whereas stories and services pass
   * `hasImages`.
   */
  keep?: (entry: Entry) => boolean
  /** Fired when an entry was changed or deleted: the list loads anew. */
  event: EventClass<object>
  /**
   * Optional: the page of works leaves it out, and `RefreshListPage` then gets undefined.
   */
  emptyText?: string
  buildItem: (entry: Entry) => ReactNode
}

/** All entries of one kind that a user has published, for staff to check them. */
function UserContentPage<Entry>(props: UserContentProps<Entry>) {
  const { title, userModel, path, idOf, keep, event, emptyText, buildItem } = props
  const { username } = userModel
  // `path`, `idOf` and `keep` go to the bloc, the other props to the page around it.
  const bloc = useOwned(() => new PagedListBloc<Entry>(new UserHomeApi(), path, { idOf, keep }))
  // Loads by the same username as `loadKey` below, so an event brings back this user's list and no
  // other. The event carries no entry here: the whole list is loaded, whichever entry was changed.
  useEvent(event, () => bloc.load(username))
  return (
    <RefreshListPage<Entry>
      bloc={bloc}
      loadKey={username}
      buildTopBar={() => <CommonAppBar title={title} />}
      emptyText={emptyText}
      buildItem={buildItem}
    />
  )
}

/**
 * Hands over the loaded entry itself, not its id. One function does for both kinds, since the
 * detail page tells them apart by class.
 */
const openEntry = (entry: WorksItem | StoryItem) => navigator.pushPage(<AdminWorksDetailPage entry={entry} />)

/** Also lists works whose pictures were deleted. */
export const AdminWorksPage = (props: UserContentPageProps) => (
  <UserContentPage<WorksItem>
    {...props}
    path="/usr/works_show/"
    idOf={({ id }) => id}
    event={WorksChangedEvent}
    buildItem={(work) => <AdminWorksItem entry={work} onTap={() => openEntry(work)} />}
  />
)

/**
 * Listens for `StoriesChangedEvent`, which the detail page fires for a `StoryItem`; with the event
 * of works, a deleted story would stay in the list.
 */
export const AdminStoryPage = (props: UserContentPageProps) => (
  <UserContentPage<StoryItem>
    {...props}
    path="/usr/my_story/"
    idOf={({ id }) => id}
    keep={hasImages}
    event={StoriesChangedEvent}
    emptyText={`${startOf(props)}故事哦~`}
    buildItem={(story) => <AdminWorksItem entry={story} onTap={() => openEntry(story)} />}
  />
)

/**
 * Unlike works and stories, a service is opened by its `spu_id` alone, so the detail page is not
 * given the summary shown on the card.
 */
export const AdminSeriesPage = (props: UserContentPageProps) => (
  <UserContentPage<SeriesSummary>
    {...props}
    path="/usr/series_show/"
    idOf={({ spu_id }) => spu_id}
    keep={hasImages}
    event={SeriesChangedEvent}
    emptyText={`${startOf(props)}摄影服务哦~`}
    buildItem={(series) => (
      <SeriesManageCard
        series={series}
        onTap={() => navigator.pushPage(<AdminSeriesDetailPage spu_id={series.spu_id} />)}
      />
    )}
  />
)
