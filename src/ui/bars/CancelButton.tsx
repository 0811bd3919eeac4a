import { navigator } from '@/core/navigator'
import { closeKeyboard } from '@/platform/closeKeyboard'
import styles from './CancelButton.module.css'

/** Stands beside a search field, and closes the page without a result. */
export function CancelButton() {
  const leave = () => {
    closeKeyboard()
    navigator.pop()
  }
  return (
    <button type="button" data-small className={styles.cancel} onClick={leave}>
      取消
    </button>
  )
}
