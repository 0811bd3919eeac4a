import { useEffect } from 'react'
import { navigator } from '@/core/navigator'
import { useLatest } from '@/core/useLatest'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { AlertDialogs } from './AlertDialogs'

/**
 * For a page whose content goes with it: a slip beside a button must not cost the work of an hour. The result is for the arrow of
 * its bar, which the phone's own Back knows nothing of.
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
