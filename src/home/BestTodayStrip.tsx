import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { ListQueryEvent } from '@/core/bloc/events'
import { DataState, InitialState } from '@/core/bloc/states'
import { useBlocState } from '@/core/bloc/useBloc'
import { decodeList } from '@/models/decodeRecord'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './BestTodayStrip.module.css'

/** The photographer of the day. A `ListQueryEvent` asks for him; without an answer the present one stays. */
export class BestTodayBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof ListQueryEvent)) return
    const list = await fetchBestToday()
    if (list || this.state instanceof InitialState) yield new DataState({ list: list ?? [] })
  }
}

async function fetchBestToday(): Promise<UserProfile[] | undefined> {
  const { data } = await ApiClient.get('/main/best_today/')
  return Array.isArray(data) ? decodeList(data, (entry) => UserProfile.fromJson(entry)) : undefined
}

interface BestTodayStripProps {
  bloc: BestTodayBloc
  onTap: () => void
}

/** The face of the day, and the way to the rankings. */
export function BestTodayStrip({ bloc, onTap }: BestTodayStripProps) {
  const state = useBlocState(bloc)
  // Its place is kept until it is clear that there is nobody.
  if (!(state instanceof DataState)) return <div className={styles.waiting} />
  const best: UserProfile | undefined = state.list?.[0]
  if (!best) return null
  return (
    <DebouncedTapArea className={styles.strip} onTap={onTap}>
      <span className={styles.face}>
        <NetworkImageView address={best.photo_url} imageType={QVImageType.head_circle_200} width={96} />
      </span>
      <img className={styles.badge} src={AppImages.cameristRank} alt={`今日最佳摄影师 ${best.nickname ?? ''}`} />
    </DebouncedTapArea>
  )
}
