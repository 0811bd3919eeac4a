import { useState } from 'react'
import { showToast } from '@/platform/showToast'
import { useTyping } from '@/ui/controls/useTyping'
import { showOverlay } from './showOverlay'
import styles from './showTextDialog.module.css'

interface TextDialogProps {
  title: string
  hint: string
  /** The initial text. */
  text: string
  confirmText?: string
  /** In characters; an emoji is one. */
  maximumLength: number
  /** Called with each change, so that the caller can keep the text even after 取消. */
  onChange?: (text: string) => void
  /** The message when the text is empty; blanks count as text. Left out, an empty text is accepted. */
  missing?: string
  /** 取消 was chosen. Not called when the dialog closes in another way, as by a tap beside it. */
  onCancel?: () => void
  onConfirm: (text: string) => void
}

/** Asks for a few sentences. */
export const showTextDialog = (props: TextDialogProps) =>
  showOverlay((close) => <TextDialog {...props} close={close} />, { label: props.title, closesOnTap: 'outside' })

function TextDialog({ close, ...props }: TextDialogProps & { close: () => void }) {
  const { title, hint, confirmText = '确定', maximumLength, missing, onChange, onCancel, onConfirm } = props
  const [text, setText] = useState(props.text)
  const change = (next: string) => {
    setText(next)
    onChange?.(next)
  }
  const typing = useTyping({ onChange: change, maximumLength })
  const cancel = () => {
    close()
    onCancel?.()
  }
  const confirm = () => {
    if (missing && !text) return showToast(missing)
    close()
    onConfirm(text)
  }
  return (
    <div className={styles.box}>
      <div className={styles.header}>
        <button type="button" onClick={cancel}>
          取消
        </button>
        <h2 className={styles.title}>{title}</h2>
        <button type="button" onClick={confirm}>
          {confirmText}
        </button>
      </div>
      <textarea ref={startAtEnd} className={styles.field} value={text} placeholder={hint} {...typing} />
    </div>
  )
}

function startAtEnd(field: HTMLTextAreaElement | null) {
  field?.focus({ preventScroll: true })
  field?.setSelectionRange(field.value.length, field.value.length)
}
