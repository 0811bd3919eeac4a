import { longest } from '@/agreed/limits'
import { showTextDialog } from '@/ui/dialogs/showTextDialog'

/** Asks for a short remark, and calls back with what was saved, an empty one too. */
export const showRemarkEditDialog = (text: string, onSave: (text: string) => void) =>
  showTextDialog({
    title: '请输入备注',
    hint: '请输入备注信息',
    text,
    confirmText: '保存',
    maximumLength: longest.wish,
    onConfirm: onSave,
  })
