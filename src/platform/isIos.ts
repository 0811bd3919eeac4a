/** Whatever is no iPhone counts as Android: a computer's browser shows the app as such a phone. */
export const isIos = () => typeof window !== 'undefined' && /iP(hone|ad|od)/.test(window.navigator.userAgent)
