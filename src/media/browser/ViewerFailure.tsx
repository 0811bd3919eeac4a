import { PictureError } from '@/ui/visual/PictureStandIns'
import styles from './ViewerFailure.module.css'

/** On black, in the place of what could not be loaded. A tap beside it belongs to the viewer. */
export function ViewerFailure(props: { text?: string; onRetry: () => void }) {
  return (
    <div className={styles.failure}>
      <PictureError of={undefined} {...props} />
    </div>
  )
}
