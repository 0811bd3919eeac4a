/*
 * Leads to the feedback page through a single row.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { SettingRow } from './SettingRow'

interface HelpAndServicePageProps {
  title: string
}

/**
 * Ties the path to its props at compile time, so a push with other arguments does not pass the
 * type check.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/helpAndServicePage': HelpAndServicePageProps
  }
}

export function HelpAndServicePage({ title }: HelpAndServicePageProps) {
  // Used for the row and as the title of the opened page, so the two can't differ.
  const feedback = '意见反馈'
  return (
    <PageScaffold bar={<CommonAppBar title={title} />} scrolls>
      <SettingRow
        title={feedback}
        isSingle
        onTap={() => navigator.push(RouteTable.feedbackPage, { title: feedback })}
      />
    </PageScaffold>
  )
}
