/** An iPad, and an iPhone that asks for desktop pages, say that they are a Mac. No Mac has a touch screen. */
const isDisguised = ({ userAgent, maxTouchPoints }: Navigator) => userAgent.includes('Macintosh') && maxTouchPoints > 1

/**
 * Anything but an iPhone or iPad counts as Android, a computer, too. Use it for what differs between the systems (store, maps,
 * keyboard), and for quirks of WebKit, on which all browsers of an iPhone are built.
 */
export const isIos = () =>
  typeof window !== 'undefined' && (/iP(hone|ad|od)/.test(window.navigator.userAgent) || isDisguised(window.navigator))
