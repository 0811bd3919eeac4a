import { attempt } from '@/core/attempt'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import type { Shareable } from './shareContent'

/** The door of all share buttons. What lies behind it is fetched when somebody shares. */
export const SharePanel = {
  share: (record: Shareable) =>
    openOnAnswer(
      'share',
      () => attempt('SharePanel', () => import('./ShareSheet')),
      (sheet) => (sheet ? sheet.showShareSheet(record) : showToast('网络未连接~')),
    ),
}
