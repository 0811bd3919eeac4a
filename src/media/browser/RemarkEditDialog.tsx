import { longest } from '@/agreed/limits'
import { showTextDialog } from '@/ui/dialogs/showTextDialog'

/** What was typed when a dialog closed without 保存 or 取消, as by a tap beside it. The next one for the same photo begins with that. */
const unsaved = new WeakMap<object, string>()

/** Asks for a short remark on a photo, and calls back with what was saved, an empty one too. */
export const showRemarkEditDialog = (text: string, onSave: (text: string) => void, photo: object = {}) =>
  showTextDialog({
    title: '请输入备注',
    hint: '请输入备注信息',
    text: unsaved.get(photo) ?? text,
    confirmText: '保存',
    maximumLength: longest.wish,
    onChange: (typed) => unsaved.set(photo, typed),
    onCancel: () => unsaved.delete(photo),
    onConfirm: (saved) => {
      unsaved.delete(photo)
      onSave(saved)
    },
  })
