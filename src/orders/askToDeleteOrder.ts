import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'

/** Nobody gets a deleted order back. `remove` answers whether it has gone. */
export const askToDeleteOrder = (remove: () => Promise<boolean>) =>
  AlertDialogs.showAlert({
    content: '是否删除该订单？',
    confirmText: '删除',
    onConfirm: async () => (await remove()) && showToast('订单已删除'),
  })
