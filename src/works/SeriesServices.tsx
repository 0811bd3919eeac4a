/*
 * Turns the option codes stored in a series into readable texts and lays them out in labelled
 * rows. The texts come from `SeriesSettingsCache`, grouped by question, and both exports call
 * `useSeriesSettings` before reading it. Chosen extras appear plain, while the others on offer are
 * struck through.
 */
import type { ReactNode } from 'react'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { useSeriesSettings } from '@/storage/useSeriesSettings'
import { AppImages } from '@/ui/AppImages'
import styles from './SeriesServices.module.css'

/**
 * A code without a text yields an empty array, which `flatMap` removes, so unknown codes vanish
 * instead of leaving gaps. Results follow the order of `codes`.
 */
function chosenTexts(group: string, codes: readonly string[] = []): string[] {
  const texts = SeriesSettingsCache.answersTo(group)
  return codes.flatMap((code) => texts[code] || [])
}

/** The groups of customers that a photographer serves: children, pets, guests from abroad. */
export function useServedGroups({ server_limit }: SeriesPageRecord): string[] {
  // This call makes `useServedGroups` a hook too, so components must call it unconditionally.
  useSeriesSettings()
  return chosenTexts('server_limit', server_limit)
}

/** Scene, kind of service, team and extras of a series. */
export function SeriesServices({ series }: { series: SeriesPageRecord }) {
  useSeriesSettings()
  // `scene` and `service` hold one code each and are wrapped in arrays below, whereas `members`
  // and `others` are lists. The extras are drawn from all cached options rather than from the
  // series, so that those not included can be shown as well.
  const { scene = '', service = '', members, others = [] } = series
  const extras = Object.entries(SeriesSettingsCache.answersTo('others'))
  return (
    <div>
      <Row icon={AppImages.goodsArea} label="拍摄场景">
        {chosenTexts('scene', [scene])}
      </Row>
      <Row icon={AppImages.seriesService} label="服务形式">
        {chosenTexts('service', [service])}
      </Row>
      <Row icon={AppImages.goodsTeam} label="服务成员">
        <ul className={styles.members}>
          {['摄影师', ...chosenTexts('members', members)].map((member) => (
            <li key={member}>{member}</li>
          ))}
        </ul>
      </Row>
      <Row icon={AppImages.goodsAttachService} label="附加服务">
        <ul className={styles.extras}>
          {extras.map(([code, text]) => (
            <li key={code}>{others.includes(code) ? text : <s>{text}</s>}</li>
          ))}
        </ul>
      </Row>
    </div>
  )
}

function Row({ icon, label, children }: { icon: string; label: string; children: ReactNode }) {
  return (
    <div className={styles.row}>
      <div className={styles.label}>
        <img src={icon} alt="" />
        {label}
      </div>
      <div className={styles.texts}>{children}</div>
    </div>
  )
}
