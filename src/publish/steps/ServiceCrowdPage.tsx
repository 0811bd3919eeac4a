/*
 * Shows one switch for each entry of the settings' server_limit data, and keeps the codes that are
 * switched on in the form's server_limit. The form comes from useSeriesStep, and each toggle goes
 * back into it through work.change: a new series stores it at once, an existing one holds it until
 * 保存.
 */
import { RouteTable } from '@/core/RouteTable'
import { stepOf } from '@/publish/seriesSteps'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { SwitchRow } from '@/ui/rows/SwitchRow'
import { SeriesStepFrame } from './SeriesStepFrame'
import styles from './ServiceCrowdPage.module.css'
import { type SeriesStepProps, useSeriesStep } from './useSeriesStep'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/serviceCrowdPage': SeriesStepProps
  }
}

/** The kinds of customers that can book at once. All others have to agree to the photographer's terms first. */
export function ServiceCrowdPage({ series_type }: SeriesStepProps) {
  const work = useSeriesStep(stepOf(RouteTable.serviceCrowdPage), series_type)
  const { server_limit = [] } = work.form
  const { data } = SeriesSettingsCache.settings.server_limit ?? {}
  const toggle = (code: string, isServed: boolean) => {
    // Takes the code out before it may be added again, so a code never stands twice in the list:
    // switching on '1' in ['1', '2'] gives ['2', '1'].
    const others = server_limit.filter((other) => other !== code)
    work.change({ server_limit: isServed ? [...others, code] : others })
  }
  return (
    <SeriesStepFrame work={work}>
      <header className={styles.header}>
        <h2>制定拍摄须知</h2>
        <p>
          默认全部打开，关闭状态时，
          <br />
          客户必须同意您的拍摄须知才能预订
        </p>
      </header>
      {Object.entries(typeof data === 'object' ? data : {}).map(([code, text]) => (
        <SwitchRow
          key={code}
          className={styles.row}
          title={text}
          value={server_limit.includes(code)}
          onChange={(isServed) => toggle(code, isServed)}
        />
      ))}
    </SeriesStepFrame>
  )
}
