import { useState } from 'react'
import { useTyping } from '@/ui/controls/useTyping'
import { showOverlay } from '@/ui/dialogs/showOverlay'
import styles from './RemarkEditDialog.module.css'

interface RemarkEditDialogProps {
  text: string
  onSave: (text: string) => void
  close: () => void
}

/** Asks for a short remark. */
export function RemarkEditDialog({ text, onSave, close }: RemarkEditDialogProps) {
  const [remark, setRemark] = useState(text)
  const typing = useTyping({ onChange: setRemark, maximumLength: 100 })
  const save = () => {
    onSave(remark)
    close()
  }
  return (
    <div className={styles.box}>
      <div className={styles.header}>
        <button type="button" onClick={close}>
          取消
        </button>
        <h2 className={styles.title}>请输入备注</h2>
        <button type="button" onClick={save}>
          保存
        </button>
      </div>
      <textarea ref={startAtEnd} className={styles.field} value={remark} placeholder="请输入备注信息" {...typing} />
    </div>
  )
}

function startAtEnd(field: HTMLTextAreaElement | null) {
  field?.focus({ preventScroll: true })
  field?.setSelectionRange(field.value.length, field.value.length)
}

/** Calls back with what was saved, an empty remark too. */
export function showRemarkEditDialog(text: string, onSave: (text: string) => void) {
  showOverlay((close) => <RemarkEditDialog {...{ text, onSave, close }} />, {
    label: '请输入备注',
    closesOnTap: 'outside',
  })
}
