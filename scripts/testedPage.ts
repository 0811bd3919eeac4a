/**
 * What tests need inside the page: those of views call it there, journeys send it into theirs. So each function knows nothing but its
 * own lines.
 */

/** Messages go after two seconds, and a busy machine would look up too late. */
export function keepMessages() {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync("body > [role='alert'] { animation-delay: 0s, 30s !important }")
  document.adoptedStyleSheets.push(sheet)
}

interface Taps {
  /** When each button was tapped. */
  times: WeakMap<Element, number>
  last?: { time: number; target: Element; layer: Element | null }
}

/**
 * Whether the app takes a tap on the only one of these elements, at this moment. Tests tap sooner than any finger: when a sheet that
 * closes still shows the same button, or so soon that two taps count as a double one. Both rests are a little longer than those of
 * DebouncedTapArea and ignoreSecondTaps.
 */
export function takesTap([element, ...others]: Element[]) {
  const buttonRest = 1050
  const placeRest = 350
  const buttonOf = (target: Element) => target.closest('button') ?? target
  const layerOf = (target: Element) => target.closest('[data-route], body > *')

  const page = window as { taps?: Taps }
  if (!page.taps) {
    const taps: Taps = { times: new WeakMap() }
    const listen = ({ target, timeStamp: time }: Event) => {
      if (!(target instanceof Element)) return
      taps.times.set(buttonOf(target), time)
      taps.last = { time, target, layer: layerOf(target) }
    }
    window.addEventListener('click', listen, { capture: true })
    page.taps = taps
  }

  if (!element || others.length > 0) return false
  const { times, last } = page.taps
  // A test may have given the page another clock.
  const { timeStamp: now } = new Event('tap')
  const isElsewhere = last && (!last.target.isConnected || last.layer !== layerOf(element))
  if (isElsewhere && now - last.time < placeRest) return false
  return now - (times.get(buttonOf(element)) ?? Number.NEGATIVE_INFINITY) > buttonRest
}
