import { attempt } from '@/core/attempt'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import type { Shareable } from './shareContent'

/** Opens the share sheet, for all share buttons. Its code is loaded when the user first shares something. */
export const SharePanel = {
  share: (record: Shareable) =>
    openOnAnswer(
      'share',
      () => attempt('SharePanel', () => import('./ShareSheet')),
      (sheet) => (sheet ? sheet.showShareSheet(record) : showToast('网络未连接~')),
    ),
}
