/*
 * Fetches the photographer of the day and draws the avatar strip from a bloc that the caller owns.
 * The strip takes no room unless there is a profile to show.
 */
import type { RecordBloc } from '@/core/bloc/RecordBloc'
import { TripleState } from '@/core/bloc/states'
import { useRecord } from '@/core/bloc/useBloc'
import { decodeList } from '@/models/decodeRecord'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './BestTodayStrip.module.css'

/** The photographer of the day. Null: there is none. */
export async function fetchBestToday(): Promise<UserProfile | null | undefined> {
  const { data } = await ApiClient.get('/main/best_today/')
  // Three results are kept apart: [p, q] gives p, an empty list gives null, and an answer that is
  // not a list gives undefined. Null therefore means that the server named nobody, undefined that
  // it gave no usable answer.
  return Array.isArray(data) ? (decodeList(data, (entry) => UserProfile.fromJson(entry))[0] ?? null) : undefined
}

interface BestTodayStripProps {
  bloc: RecordBloc<UserProfile>
  onTap: () => void
}

/** The avatar of the photographer of the day. A tap opens the rankings. */
export function BestTodayStrip({ bloc, onTap }: BestTodayStripProps) {
  const best = useRecord(bloc)
  // A bloc in a TripleState hides the strip even if it still has a profile.
  if (!best || bloc.state instanceof TripleState) return null
  return (
    <DebouncedTapArea className={styles.strip} onTap={onTap}>
      <span className={styles.face}>
        <NetworkImageView address={best.photo_url} imageType={QVImageType.head_circle_200} width={96} />
      </span>
      <img className={styles.badge} src={AppImages.cameristRank} alt={`今日最佳摄影师 ${best.nickname ?? ''}`} />
    </DebouncedTapArea>
  )
}
