import { createRoot } from 'react-dom/client'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { LoadingBox } from './LoadingDialog'
import styles from './openOnAnswer.module.css'

/** A quick answer shows no sign. */
const patience = 500

let present: { name: string; end: () => void } | undefined

/** What the user has asked for is on its way: nothing that he has not asked for may come between. */
export const isOpening = () => present !== undefined

/**
 * Asks for something and opens it, unless the user has gone on to another page or tab meanwhile, or has tapped something else.
 * The same `name` tapped again is not asked for twice. The sign that it is on its way lets taps through: nobody has to wait.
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
    // Back gives it up. On other pages it goes to the page before; here it would leave the app.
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
    // A page that opens while React draws may be the reason.
    queueMicrotask(() => root.unmount())
  }
}
