import { navigator } from '@/core/navigator'
import type { RouteName } from '@/core/RouteTable'
import { DraftStore } from '@/storage/DraftStore'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import type { UploadImageTask } from './UploadImageTask'

/*
 * Forms that come back
 *
 * Who hands a form to the queue has left its page, and the draft is gone with it. So the queue keeps a copy as long as it holds the
 * task: when the server refuses that, or its writer cancels it, the form opens as it was left, with the reason.
 */

/** The form that a task comes from. */
export interface SentForm {
  /** What its writer calls it: a refusal names it. */
  title?: string
  /** The name of its draft. */
  draft?: string
  /** Where the draft is opened. Without it, its writer finds the way himself. */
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

  /** Takes a task out of its queue and gives back what it was made of. Something newer is replaced only if its writer agrees. */
  giveBack(task: UploadImageTask, remove: (task: UploadImageTask) => Promise<void>) {
    const { draft, page, content } = sentForms.of(task) as SentForm & { content?: object }
    const takeOut = async () => {
      if (draft && content) DraftStore.write(draft, content)
      await remove(task)
      if (!content || !page) return
      navigator.push(page.name, page.arguments as never)
      if (task.isRefused && task.fault?.reason) ConfirmDialog.show(task.fault.reason)
    }
    if (!content || !draft || !DraftStore.read(draft)) return takeOut()
    AlertDialogs.showAlert({ content: '取消后将恢复这份内容，并替换之后未发布的修改', onConfirm: takeOut })
  },
}
