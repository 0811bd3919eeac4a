import { showToast } from '@/platform/showToast'
import type { ApiResponse } from './ApiClient'

/** Says why the server refused. What went wrong on the way has been told by the request itself. */
export function tellRefusal({ ok, isUnanswered, reason }: ApiResponse) {
  if (!ok && !isUnanswered) showToast(reason)
}
