import { AppLogger } from '@/core/AppLogger'
import { CommandError } from '@/im/ChatSocketManager'
import { showToast } from '@/platform/showToast'

/** Says that a command to the chat server has failed: in its own words, where it has refused. */
export function tellFailure(error: unknown, text = '操作失败') {
  const isRefused = error instanceof CommandError && error.reason === 'refused'
  if (!isRefused) AppLogger.warning(error, 'tellFailure')
  showToast((isRefused && error.message) || text)
}
