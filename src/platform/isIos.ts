/** An iPad, and an iPhone that asks for desktop pages, say that they are a Mac. No Mac has a touch screen. */
const isDisguised = ({ userAgent, maxTouchPoints }: Navigator) => userAgent.includes('Macintosh') && maxTouchPoints > 1

/**
 * Whatever is no iPhone or iPad counts as Android: a computer's browser shows the app as such a phone. It answers two questions
 * at once: whose habits there are (store, maps, keyboard), and whose quirks. All browsers there are WebKit.
 */
export const isIos = () =>
  typeof window !== 'undefined' && (/iP(hone|ad|od)/.test(window.navigator.userAgent) || isDisguised(window.navigator))
