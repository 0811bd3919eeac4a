import { isIos } from '@/platform/isIos'
import { openAppStoreReview } from '@/platform/openUrl'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { colors } from '@/ui/colors'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { Text } from '@/ui/Text'
import { launches } from './launches'

/** So often the app has to have been started. */
const fewestLaunches = 10

/** Whoever has used the app for a while, and for some minutes today, is asked for a rating: once. */
export function showRateAppPrompt() {
  if (!isIos() || PreferencesStore.getGoToAppStore()) return
  if (launches.total < fewestLaunches || launches.minutesSinceLast <= 2) return
  // Once, also for who leaves the question with Back.
  PreferencesStore.setGoToAppStore()
  AlertDialogs.showAlert({
    title: '',
    content: (
      <Text size={21} color={colors.earth} weight="medium" align="center">
        喜欢Quovix吗？
      </Text>
    ),
    confirmText: '去评价',
    confirmFirst: true,
    onConfirm: openAppStoreReview,
  })
}
