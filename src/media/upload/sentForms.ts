import { navigator } from '@/core/navigator'
import type { RouteName } from '@/core/RouteTable'
import { DraftStore } from '@/storage/DraftStore'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import type { UploadImageTask } from './UploadImageTask'

/*
 * Forms that come back
 *
 * When a form is handed to the queue, its page closes and its draft is deleted. So a copy is kept as long as the task exists: if the
 * server refuses it, or the user cancels it, the form opens again as it was left, with the reason.
 */

/** The form that a task comes from. */
export interface SentForm {
  /** The user's own title for it. The message about a refusal begins with it. */
  title?: string
  /** Key of its draft in the `DraftStore`. */
  draft?: string
  /** The page that opens the draft. Without it, the draft is restored, but no page opens. */
  page?: { name: RouteName; arguments: object }
}

const keyOf = (task: Pick<UploadImageTask, 'id'>) => `sent ${task.id}`

export const sentForms = {
  keep(task: UploadImageTask, form: SentForm) {
    DraftStore.write(keyOf(task), { ...form, content: form.draft && DraftStore.read(form.draft) })
  },

  /** What is known of the form that a task comes from. */
  of: (task: UploadImageTask): SentForm => DraftStore.read(keyOf(task)) ?? {},

  forget: (task: UploadImageTask) => DraftStore.write(keyOf(task), undefined),

  /** Removes a task from its queue and restores its form as a draft. Asks the user before it replaces a newer draft. */
  giveBack(task: UploadImageTask, remove: (task: UploadImageTask) => Promise<void>) {
    const { draft, page, content } = sentForms.of(task) as SentForm & { content?: object }
    const takeOut = async () => {
      if (draft && content) DraftStore.write(draft, content)
      // Removing the task takes a while. The form must not come back a second time meanwhile, and ask to replace its own draft.
      sentForms.forget(task)
      await remove(task)
      if (!content || !page) return
      navigator.push(page.name, page.arguments as never)
      if (task.isRefused && task.fault?.reason) ConfirmDialog.show(task.fault.reason)
    }
    if (!content || !draft || !DraftStore.read(draft)) return takeOut()
    AlertDialogs.showAlert({ content: '取消后将恢复这份内容，并替换之后未发布的修改', onConfirm: takeOut })
  },
}
