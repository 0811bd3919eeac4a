import { AppLogger } from '@/core/AppLogger'
import { CommandError } from '@/im/ChatSocketManager'
import { showToast } from '@/platform/showToast'

/** Shows that a command to the chat server has failed: by the server's own text, if it has refused. */
export function tellFailure(error: unknown, text = '操作失败') {
  const isRefused = error instanceof CommandError && error.reason === 'refused'
  if (!isRefused) AppLogger.warning(error, 'tellFailure')
  showToast((isRefused && error.message) || text)
}
