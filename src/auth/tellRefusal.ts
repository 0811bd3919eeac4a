import type { ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'

/** Says why the server refused. What went wrong on the way has been told by the request itself. */
export function tellRefusal({ ok, ret, message }: ApiResponse) {
  if (!ok && ret !== '0') showToast(message)
}
