import styles from './showToast.module.css'

interface ToastOptions {
  place?: 'top' | 'centre' | 'bottom'
}

let shown: HTMLElement | undefined

/** Shows a short message over everything, for two seconds. A later one replaces it. */
export function showToast(message: string, { place = 'centre' }: ToastOptions = {}) {
  // There is no page in tests that run in Node.
  if (typeof document === 'undefined') return
  shown?.remove()
  if (!message) return
  const toast = document.createElement('div')
  toast.className = `${styles.toast} ${styles[place]}`
  toast.setAttribute('role', 'alert')
  toast.textContent = message
  toast.addEventListener('animationend', ({ animationName }) => {
    if (animationName === styles.go) toast.remove()
  })
  document.body.append(toast)
  shown = toast
}
