import { useEffect } from 'react'
import { navigator } from '@/core/navigator'
import { useLatest } from '@/core/useLatest'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { AlertDialogs } from './AlertDialogs'

/**
 * Asks before a page with unsaved input is closed, so that a slip of the finger does not delete it. Covers the phone's own Back; the
 * back arrow of the page's bar needs the function that is returned.
 */
export function useAskedBack(isWritten: boolean) {
  const page = usePageKey()
  const leave = useLatest(() => {
    if (!isWritten) return navigator.pop()
    AlertDialogs.showAlert({
      content: '是否放弃已填写的内容？',
      confirmText: '放弃',
      onConfirm: () => navigator.pop(),
    })
  })
  useEffect(() => {
    if (!isWritten) return
    return navigator.onBack(() => {
      leave()
      return true
    }, page)
  }, [isWritten, leave, page])
  return leave
}
