import { askInAlertBox, showAlertBox } from './AlertBox'

interface ConfirmOptions {
  confirmText?: string
  /** Without it there is one button. */
  cancelText?: string
  onConfirm?: () => void
  onCancel?: () => void
}

const title = '提示'

/** A plain question, or a notice that has to be read. */
export const ConfirmDialog = {
  show(message: string, { confirmText = '确定', cancelText, onConfirm, onCancel }: ConfirmOptions = {}) {
    showAlertBox({
      title,
      content: message,
      cancel: cancelText ? { text: cancelText, onTap: onCancel } : undefined,
      confirm: { text: confirmText, onTap: onConfirm },
    })
  },

  /** Resolves with whether the user confirms. */
  ask: (message: string, confirmText: string) =>
    askInAlertBox({ title, content: message, confirm: { text: confirmText } }),
}
