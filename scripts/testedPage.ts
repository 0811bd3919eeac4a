/*
 * What tests do to a page before the app begins: those of views call it there, journeys send it into theirs as a text. So each of
 * these functions knows nothing but its own lines.
 */

/** The app takes two quick taps for a double one, and tests are quick. For the page, each tap comes a second after the one before. */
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

/** Messages go after two seconds, and a busy machine would look up too late. */
export function keepMessages() {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync("body > [role='alert'] { animation-delay: 0s, 30s !important }")
  document.adoptedStyleSheets.push(sheet)
}
