import styles from './showToast.module.css'

interface ToastOptions {
  place?: 'top' | 'centre' | 'bottom'
}

let shown: HTMLElement | undefined

/** A short message over everything, for two seconds. A later one takes its place. */
export function showToast(message: string, { place = 'centre' }: ToastOptions = {}) {
  // Logic that runs without a screen has nobody to tell.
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
