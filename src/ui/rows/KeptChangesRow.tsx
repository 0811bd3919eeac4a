import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import styles from './KeptChangesRow.module.css'

interface KeptChangesRowProps {
  onDrop: () => void
}

/** The notice above a form that was restored with unsent changes of an earlier visit: the user must not send them unawares. */
export function KeptChangesRow({ onDrop }: KeptChangesRowProps) {
  const ask = () => AlertDialogs.showAlert({ content: '是否放弃上次的修改？', confirmText: '放弃', onConfirm: onDrop })
  return (
    <div className={styles.row} role="status">
      上次的修改还没有生效，已为您保留
      <button type="button" data-small onClick={ask}>
        放弃修改
      </button>
    </div>
  )
}
