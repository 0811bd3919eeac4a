import { PictureError } from '@/ui/visual/PictureStandIns'
import styles from './ViewerFailure.module.css'

/** Error text and retry button, in place of a picture or clip that could not be loaded. Taps beside them go to the viewer. */
export function ViewerFailure(props: { text?: string; onRetry: () => void }) {
  return (
    <div className={styles.failure}>
      <PictureError of={undefined} {...props} />
    </div>
  )
}
