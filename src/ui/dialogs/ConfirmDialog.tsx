import { showAlertBox } from './AlertBox'

interface ConfirmOptions {
  confirmText?: string
  /** Without it there is one button. */
  cancelText?: string
  onConfirm?: () => void
  onCancel?: () => void
  /** However it was closed, also by Back: before the answer. */
  onClosed?: () => void
}

/** A plain question, or a notice that has to be read. */
export const ConfirmDialog = {
  show(message: string, { confirmText = '确定', cancelText, onConfirm, onCancel, onClosed }: ConfirmOptions = {}) {
    showAlertBox({
      title: '提示',
      content: message,
      cancel: cancelText ? { text: cancelText, onTap: onCancel } : undefined,
      confirm: { text: confirmText, onTap: onConfirm },
      onClosed,
    })
  },
}
