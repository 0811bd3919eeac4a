import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'

/** He cannot write to the service from inside any more: this is his way to it. */
export function tellClosedAccount() {
  // On a new phone nobody has asked yet how the service can be reached.
  SeriesSettingsCache.refresh()
  ConfirmDialog.show('该账号已被停用，无法登录。\n如有疑问，请联系客服。', {
    cancelText: '知道了',
    confirmText: '联系客服',
    onConfirm: () => navigator.push(RouteTable.contactUsPage),
  })
}
