/*
 * Lists the applications of would-be photographers and opens one with its facts, pictures and two
 * decision buttons. The row hands its loaded record to the detail page, which makes no request of
 * its own until staff decide. Either decision goes through the same function, and its event is the
 * one the list listens for, so the list loads anew.
 */
import { useRef } from 'react'
import { longest } from '@/agreed/limits'
import { AdminListChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { showTextDialog } from '@/ui/dialogs/showTextDialog'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import type { AdminUserInfo } from './AdminApi'
import { AdminDecisionBar } from './AdminDecisionBar'
import { AdminPictures } from './AdminPictures'
import { type AdminPageProps, AdminReviewList } from './AdminReviewList'
import { FactRows } from './FactRows'
import { runStaffAction } from './runStaffAction'

/**
 * Adds the arguments of this route to the navigator's types. It has no effect at run time.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/adminAuthPage': AdminPageProps
  }
}

/**
 * The list is read from this path and the decision is posted to it. It must also be a key of the
 * lists in AdminApi, which say how to decode the entries.
 */
const path = '/usr/official_register_camerist/'

/** Pending applications of users who want to become photographers. */
export const AdminCameristReviewPage = ({ title }: AdminPageProps) => (
  <AdminReviewList<AdminUserInfo>
    title={title}
    path={path}
    idOf={({ username }) => username}
    event={AdminListChangedEvent}
    emptyText="没有要审核的摄影师了~~"
    rowOf={(application) => ({
      title: application.real_name,
      subtitle: application.genderText,
      onTap: () => navigator.pushPage(<AdminCameristReviewDetailPage application={application} />),
    })}
  />
)

function AdminCameristReviewDetailPage({ application }: { application: AdminUserInfo }) {
  const { username, real_name, birth, genderText, nickname, phone, address, register_begin_tm, homepage } = application
  /** The typed text, to be shown again if the dialog is cancelled and reopened. */
  const reason = useRef('')
  // The type ties the fields together: a refusal can't be sent without its text, and an approval
  // carries none. The chosen fields are merged into the posted body.
  const decide = (decision: { agree: '1' } | { agree: '0'; fail_text: string }) =>
    runStaffAction({
      // The time identifies the application that was reviewed: the user may have sent a new one since.
      send: () => ApiClient.post(path, { camerist_id: username, ...decision, register_begin_tm }),
      event: new AdminListChangedEvent(),
      closesPage: true,
    })
  const refuse = () =>
    showTextDialog({
      title: '拒绝理由',
      hint: '请输入拒绝理由',
      text: reason.current,
      maximumLength: longest.text,
      // A ref is enough here, since the text is read again when the dialog opens and the page
      // needn't render for each typed letter.
      onChange: (text) => {
        reason.current = text
      },
      missing: '请输入拒绝理由',
      onConfirm: (fail_text) => decide({ agree: '0', fail_text }),
    })
  // The record splits its own pictures for the two sections. Eight pictures give two cards and six
  // works; six pictures are all works, and the cards then come from the separate idcards field.
  return (
    <PageScaffold
      bar={<CommonAppBar title={real_name} />}
      bottom={<AdminDecisionBar agreeText="通过" onAgree={() => decide({ agree: '1' })} onRefuse={refuse} />}
      scrolls
    >
      <FactRows
        facts={{
          用户ID: username,
          真实姓名: real_name,
          生日: birth,
          性别: genderText,
          昵称: nickname,
          电话: phone,
          地址: address,
          注册时间: register_begin_tm,
          个人主页: homepage,
        }}
      />
      <AdminPictures title="身份证照片" addresses={application.cards} />
      <AdminPictures title="作品" addresses={application.works} />
    </PageScaffold>
  )
}
