/*
 * Lists the works of a chosen day and lets staff send one of them to all users with a comment. The
 * day is the load key of the list, so choosing another one loads its works. A tap on a work opens
 * its detail page with the loaded record, where the push button leads through a text dialog to the
 * request.
 */
import { useRef, useState } from 'react'
import { entryKinds } from '@/agreed/entryKinds'
import { longest } from '@/agreed/limits'
import { useOwned } from '@/core/bloc/useBloc'
import { DateUtil } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { hasImages } from '@/models/decodeRecord'
import type { WorksItem } from '@/models/entries/WorksItem'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { showTextDialog } from '@/ui/dialogs/showTextDialog'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { EntryAuthorRow, timeAndPlace } from '@/works/EntryAuthorRow'
import { AdminApi } from './AdminApi'
import { AdminDayLine } from './AdminDayLine'
import type { AdminPageProps } from './AdminReviewList'
import { AdminWorkBody } from './AdminWorkBody'
import { AdminWorksItem } from './AdminWorksItem'
import { runStaffAction } from './runStaffAction'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/adminJpushWorks': AdminPageProps
  }
}

/**
 * The works of a day are read from this path, and a push is posted to it.
 */
const path = '/web/server_jpush_works/'

/** The works of a day. Staff can recommend one to all users, by a push notification. */
export function AdminPushWorksPage({ title }: AdminPageProps) {
  // The function itself is passed, so React calls it once for the first render. A page left open
  // past midnight keeps its day until another is chosen.
  const [day, setDay] = useState(DateUtil.today)
  // The bloc outlives a change of day; just its load key changes. Works without pictures are left
  // out.
  const bloc = useOwned(() => AdminApi.list<WorksItem>(path, { idOf: ({ id }) => id, keep: hasImages }))
  return (
    <RefreshListPage
      bloc={bloc}
      loadKey={day}
      buildTopBar={() => (
        <>
          <CommonAppBar title={title} />
          <AdminDayLine day={day} onChange={setDay} />
        </>
      )}
      emptyText="还没有人发布作品哦~~"
      buildItem={(work) => (
        <AdminWorksItem
          entry={work}
          author={<Author work={work} title="用户管理" />}
          onTagTap={() => {}}
          onTap={() => navigator.pushPage(<AdminPushWorkDetailPage work={work} />)}
        />
      )}
    />
  )
}

/**
 * The title is the one for the page that the avatar opens, not for this row. Class name and
 * subtitle are passed on to the row, and the list leaves them out.
 */
interface AuthorProps {
  work: WorksItem
  title: string
  className?: string
  subtitle?: string
}

/** The author of a work. A tap on the avatar opens the page to manage that user. */
const Author = ({ work, title, ...look }: AuthorProps) => (
  <EntryAuthorRow
    {...look}
    entry={work}
    onAvatarTap={() => navigator.push(RouteTable.adminManagerPage, { title, username: work.camerist_id })}
    action={null}
  />
)

function AdminPushWorkDetailPage({ work }: { work: WorksItem }) {
  // Shared by the scaffold, which scrolls, and the work's body, which needs to know the scrolling
  // element.
  const body = useRef<HTMLElement>(null)
  /** The typed text, to be shown again if the dialog is cancelled and reopened. */
  const comment = useRef('')
  // Refers to send, which is declared below. That works because this runs on a tap, after the
  // whole component function has run; a call while rendering would throw.
  const push = () =>
    showTextDialog({
      title: '推送内容',
      hint: '请输入推送内容',
      text: comment.current,
      maximumLength: longest.text,
      onChange: (text) => {
        comment.current = text
      },
      missing: '请输入推送内容',
      onConfirm: send,
    })
  // Passes no event and doesn't close the page, unlike the decisions on other staff pages: a push
  // leaves the list of works as it is.
  const send = (text: string) =>
    runStaffAction({
      send: () => ApiClient.post(path, { nid: work.id, nid_type: entryKinds.work, comment: text, push_limit: 'all' }),
      done: '作品推送成功',
      failed: '作品推送失败,请重试',
    })
  return (
    <PageScaffold
      bar={
        <TitleBar
          middle={<Author work={work} title="违禁作品管理" className="" subtitle={timeAndPlace(work)} />}
          actions={
            <PillButton width={53} height={24} color={colors.gold} onTap={push}>
              推送
            </PillButton>
          }
        />
      }
      body={body}
      scrolls
    >
      <AdminWorkBody entry={work} scroller={body} />
    </PageScaffold>
  )
}
