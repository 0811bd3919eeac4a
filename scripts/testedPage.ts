/*
 * These functions prepare a page before the app begins. Tests of views call them; journeys (end-to-end tests) send their source text into
 * the page. So they must not use anything outside of themselves.
 */

/** Tests tap so fast that the app takes two taps for a double tap. So for the page, each tap comes a second after the last one. */
export function spreadTaps() {
  const now = performance.now.bind(performance)
  let ahead = 0
  performance.now = () => now() + ahead
  const listen = (event: MouseEvent) => {
    const isMeantAsDouble = event.detail > 1 || !event.isTrusted
    if (!isMeantAsDouble) ahead += 1001
    Object.defineProperty(event, 'timeStamp', { value: event.timeStamp + ahead })
  }
  window.addEventListener('click', listen, { capture: true })
}

/** Shows toasts for 30 seconds. They usually go after two, and a test on a busy machine would look too late. */
export function keepMessages() {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync("body > [role='alert'] { animation-delay: 0s, 30s !important }")
  document.adoptedStyleSheets.push(sheet)
}
