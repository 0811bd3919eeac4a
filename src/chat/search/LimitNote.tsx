import { longestList } from '@/im/database/chatQueries'
import styles from './LimitNote.module.css'

/** Below the last row that such a list holds: there may be more. */
export const LimitNote = ({ place }: { place: number }) =>
  place === longestList - 1 && <p className={styles.note}>仅显示最近{longestList}条</p>
