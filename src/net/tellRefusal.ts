import { showToast } from '@/platform/showToast'
import type { ApiResponse } from './ApiClient'

/** Shows why the server refused. When no answer came, the request itself has shown that (`toast`). */
export function tellRefusal({ ok, isUnanswered, reason }: ApiResponse) {
  if (!ok && !isUnanswered) showToast(reason)
}
