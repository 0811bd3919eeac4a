/** Of the apps that show the way. Links in texts of others must not open any: that is why `openUrl` does not know them. */
const mapSchemes = new Set(['baidumap:', 'iosamap:', 'amapuri:', 'qqmap:', 'comgooglemaps:', 'google.navigation:'])

/** An app that opens covers the browser by then. */
const openingTime = 2000

/** Hands a route to a map app. False: none has taken it, or the link is for no such app. */
export async function openMapLink(link: string): Promise<boolean> {
  if (!mapSchemes.has(link.slice(0, link.indexOf(':') + 1))) return false
  const opened = new Promise<boolean>((resolve) => {
    const leave = () => document.visibilityState === 'hidden' && finish(true)
    const timer = setTimeout(() => finish(false), openingTime)
    const finish = (hasOpened: boolean) => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', leave)
      resolve(hasOpened)
    }
    document.addEventListener('visibilitychange', leave)
  })
  window.location.assign(link)
  return opened
}
