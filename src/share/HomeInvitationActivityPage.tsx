/*
 * Shows the invitation activities as tabs of one page. The list `invitationActivities` decides how
 * many tabs there are, their order and their titles, and a tab is known further down only by its
 * place in that list. The titles and the pager share one controller, so a change in either moves
 * both. Each tab loads its own reply and hands it to `InvitationView`, and loads it again after a
 * withdrawal.
 */
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { ActivityCashSubmittedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { record } from '@/models/decodeRecord'
import { fetchRecord } from '@/net/fetchRecord'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RecordPage } from '@/ui/visual/RecordPage'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import styles from './HomeInvitationActivityPage.module.css'
import { InvitationReply } from './InvitationReply'
import { InvitationView } from './InvitationView'
import { invitationActivities } from './invitationActivities'

interface HomeInvitationActivityPageProps {
  /** The tab to begin with: 0 invites photographers, 1 friends. */
  index?: 0 | 1
}

/**
 * Merges the props of this route into the shared interface, which keeps the types of its arguments
 * beside the page that takes them.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/homeInvitationActivityPage': HomeInvitationActivityPageProps
  }
}

/** The rewards for inviting others, and what the user's invitations have earned so far. */
export function HomeInvitationActivityPage({ index }: HomeInvitationActivityPageProps) {
  const tabs = useTabs(index)
  const titles = (
    <RoundUnderlineTabIndicator
      tabs={tabs}
      titles={invitationActivities.map(({ tab }) => tab)}
      inset={10}
      underTitle
      color={colors.gold}
      className={styles.tabs}
    />
  )
  return (
    <PageScaffold bar={<CommonAppBar light flat backgroundColor={colors.main} middle={titles} />}>
      <TabPager tabs={tabs}>
        {invitationActivities.map(({ tab }, place) => (
          <InviteActivityPage key={tab} tab={place} />
        ))}
      </TabPager>
    </PageScaffold>
  )
}

/**
 * Each tab owns its bloc, so loading, failing and trying again in one leaves the reply of the
 * other as it is.
 */
function InviteActivityPage({ tab }: { tab: number }) {
  // The request needs the activity's own number, which differs from the tab's: the test expects
  // '1' for tab 0.
  const activity_type = invitationActivities[tab]?.activity_type
  const bloc = useOwned(
    () => new RecordBloc(() => fetchRecord('/activity/join_activity_v1/', record(InvitationReply), { activity_type })),
  )
  // The reward was withdrawn on a page that was opened from here.
  useEvent(ActivityCashSubmittedEvent, () => bloc.load())
  return <RecordPage bloc={bloc} buildContent={(reply) => <InvitationView tab={tab} reply={reply} />} />
}
