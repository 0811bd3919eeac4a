import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'

/** Tells the user that the account is closed, and how to contact the support: the support chat would need a login. */
export function tellClosedAccount() {
  // On a new phone, the contact data of the support may not be loaded yet.
  SeriesSettingsCache.refresh()
  ConfirmDialog.show('该账号已被停用，无法登录。\n如有疑问，请联系客服。', {
    cancelText: '知道了',
    confirmText: '联系客服',
    onConfirm: () => navigator.push(RouteTable.contactUsPage),
  })
}
