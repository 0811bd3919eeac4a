import { ConfirmDialog } from './ConfirmDialog'

/** What was downloaded is there, but the phone lets it into its photos only after a tap. */
export const askTapToSave = () =>
  new Promise<boolean>((resolve) => {
    ConfirmDialog.show('下载完成，是否存到手机相册？', {
      cancelText: '取消',
      confirmText: '存到相册',
      onConfirm: () => resolve(true),
      onClosed: () => queueMicrotask(() => resolve(false)),
    })
  })
