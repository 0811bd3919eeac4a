/*
 * Tells the user the selection limit, for instance after an import exceeded it.
 */
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'

export const showLimitDialog = (limit: number) =>
  ConfirmDialog.show(`您最多只能选择${limit}张照片`, { confirmText: '我知道了' })
