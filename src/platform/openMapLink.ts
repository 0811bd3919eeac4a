/** URL schemes of map apps. `openUrl` refuses them, so that links in other users' texts cannot open such an app. */
const mapSchemes = new Set(['baidumap:', 'iosamap:', 'amapuri:', 'qqmap:', 'comgooglemaps:', 'google.navigation:'])

/** Milliseconds in which an app that opens hides the browser. */
const openingTime = 2000

/** Opens a route in a map app. False if no app has opened, or the link is not for a map app. */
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
