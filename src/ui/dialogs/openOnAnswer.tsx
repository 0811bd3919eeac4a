import { createRoot } from 'react-dom/client'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { LoadingBox } from './LoadingDialog'
import styles from './openOnAnswer.module.css'

/** How long an answer may take before the loading sign appears, in milliseconds. */
const patience = 500

let present: { name: string; end: () => void } | undefined

/** Whether something that the user wants to open is still loading. Nothing else should then open, or reload the app. */
export const isOpening = () => present !== undefined

/** The user has gone elsewhere within the page: what still loads no longer opens. */
export const cancelOpening = () => present?.end()

/**
 * Sends a request and opens something with its answer, unless the user has meanwhile gone to another page or tab, or has tapped
 * something else. A second tap with the same `name` sends no second request. The loading sign lets taps through, so the user need not wait.
 */
export async function openOnAnswer<Answer>(
  name: string,
  ask: () => Promise<Answer>,
  open: (answer: Answer) => unknown,
  text = '正在加载...',
): Promise<void> {
  if (present?.name === name) return
  present?.end()
  const isHere = rememberPlace()
  let hideSign = () => {}
  const timer = setTimeout(() => {
    const removeSign = showSign(text)
    // Back cancels the opening. On other pages it does so by closing the page; on the first one it would leave the app.
    const leaveHistory = navigator.canPop ? undefined : navigator.openLayer({ close: () => opening.end() })
    hideSign = () => {
      removeSign()
      leaveHistory?.()
    }
  }, patience)
  const stopListening = navigator.subscribe(() => isHere() || opening.end())
  const opening = {
    name,
    end() {
      clearTimeout(timer)
      stopListening()
      hideSign()
      if (present === opening) present = undefined
    },
  }
  present = opening
  try {
    const answer = await ask()
    if (present !== opening) return
    opening.end()
    await open(answer)
  } finally {
    opening.end()
  }
}

function showSign(text: string): () => void {
  const element = document.createElement('div')
  element.className = styles.sign ?? ''
  element.toggleAttribute('data-passive', true)
  document.body.append(element)
  const root = createRoot(element)
  root.render(<LoadingBox text={text} />)
  return () => {
    element.remove()
    // Not at once: a page that opens during a React render may have caused this, and React cannot unmount a root then.
    queueMicrotask(() => root.unmount())
  }
}
