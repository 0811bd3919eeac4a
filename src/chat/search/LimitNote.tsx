import { longestList } from '@/im/database/chatQueries'
import styles from './LimitNote.module.css'

/** The note below the last row of a full list: there may be more results. */
export const LimitNote = ({ place }: { place: number }) =>
  place === longestList - 1 && <p className={styles.note}>仅显示最近{longestList}条</p>
