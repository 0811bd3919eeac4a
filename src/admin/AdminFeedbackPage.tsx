/*
 * Lists the users' feedback and opens one entry with its facts, its pictures and a delete button.
 * The detail page works on the record that the list has loaded. Deleting asks first, then passes
 * on the event that the list listens for, so that the entry disappears when the list loads again.
 */
import { AdminItemDeletedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import type { AdminFeedback } from './AdminApi'
import { AdminPictures } from './AdminPictures'
import { type AdminPageProps, AdminReviewList } from './AdminReviewList'
import { DeleteAction } from './DeleteAction'
import { FactRows } from './FactRows'
import { runStaffAction } from './runStaffAction'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/adminFeedBackPage': AdminPageProps
  }
}

/**
 * Used for reading the list and for deleting an entry.
 */
const path = '/main/feedback/'

/** The feedback of users, latest first. */
export const AdminFeedbackPage = ({ title }: AdminPageProps) => (
  <AdminReviewList<AdminFeedback>
    title={title}
    path={path}
    idOf={({ feedback_id }) => feedback_id}
    arrange={(feedbacks) => feedbacks.reverse()}
    event={AdminItemDeletedEvent}
    emptyText="没有用户反馈了~~"
    rowOf={(feedback) => ({
      title: feedback.appeal_text,
      subtitle: [feedback.appeal_tm, feedback.kind].filter(Boolean).join('    '),
      onTap: () => navigator.pushPage(<AdminFeedbackDetailPage feedback={feedback} />),
    })}
  />
)

function AdminFeedbackDetailPage({ feedback }: { feedback: AdminFeedback }) {
  // The kind comes from a number that starts at 1: a 1 picks the first FeedbackKind, while 0, a
  // missing number or one past the end gives "其他".
  const { feedback_id, appeal_username, appeal_text, appeal_mobile, appeal_tm, kind, imgs = [] } = feedback
  // A picture without an address adds nothing, so three pictures of which one lacks it give two
  // addresses. If none is left, the whole section is dropped.
  const pictures = imgs.flatMap(({ img_url = [] }) => img_url)
  const remove = () =>
    runStaffAction({
      question: '是否删除该条用户反馈?',
      confirmText: '删除',
      send: () => ApiClient.delete(path, { feedback_id }),
      done: '删除成功',
      failed: '删除失败,请重试',
      event: new AdminItemDeletedEvent(),
      closesPage: true,
    })
  // The phone prop repeats the label under which the facts hold the number, so the two texts must
  // change together.
  return (
    <PageScaffold bar={<CommonAppBar title="用户反馈详情" actions={<DeleteAction onTap={remove} />} />} scrolls>
      <FactRows
        phone="电话"
        facts={{
          反馈ID: feedback_id,
          用户ID: appeal_username,
          反馈类型: kind,
          反馈内容: appeal_text,
          电话: appeal_mobile,
          反馈时间: appeal_tm,
        }}
      />
      {pictures.length > 0 && <AdminPictures title="反馈图片" addresses={pictures} isLarge />}
    </PageScaffold>
  )
}
