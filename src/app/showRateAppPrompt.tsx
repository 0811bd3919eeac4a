import { isIos } from '@/platform/isIos'
import { openAppStoreReview } from '@/platform/openUrl'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { colors } from '@/ui/colors'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { Text } from '@/ui/Text'
import { launches } from './launches'

/** How often the app must have been started before it asks. */
const fewestLaunches = 10

/** Asks the user for a rating, but only once, after several starts of the app and some minutes of use. */
export function showRateAppPrompt() {
  if (!isIos() || PreferencesStore.getGoToAppStore()) return
  if (launches.total < fewestLaunches || launches.minutesSinceLast <= 2) return
  // Stored before the answer: the question must not come again after Back either.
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
