import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import type { Shareable } from './shareContent'

/** The door of all share buttons. What lies behind it is fetched when somebody shares. */
export const SharePanel = {
  share: (record: Shareable) =>
    openOnAnswer(
      'share',
      () => import('./ShareSheet'),
      ({ showShareSheet }) => showShareSheet(record),
    ),
}
