import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

const frames = (count: number) =>
  new Promise<void>((resolve) => {
    const step = (left: number) => (left === 0 ? resolve() : requestAnimationFrame(() => step(left - 1)))
    step(count)
  })

const arrived = async (name: string) => {
  while (navigator.getShown().at(-1)?.settings.name !== name || !navigator.getShown().at(-1)?.arrived) await frames(1)
}

/** On a busy machine, a page may have slid in before its code has loaded. */
const filled = async () => {
  const isEmpty = (page: Element) => !page.textContent?.includes('联系我们')
  while ([...document.querySelectorAll(`[data-route="${RouteTable.contactUsPage}"]`)].some(isEmpty)) await frames(1)
}

/** How many of ten open pages are drawn anew when another one opens over them. */
export async function redrawnPages(): Promise<number> {
  for (let count = 0; count < 10; count++) navigator.push(RouteTable.contactUsPage)
  await arrived(RouteTable.contactUsPage)
  await filled()
  const redrawn = new Set<Element>()
  const observers = [...document.querySelectorAll('[data-route] > *')].map((content) => {
    const observer = new MutationObserver(() => redrawn.add(content))
    observer.observe(content, { subtree: true, childList: true, characterData: true, attributes: true })
    return observer
  })
  navigator.push(RouteTable.securityCenterPage)
  await arrived(RouteTable.securityCenterPage)
  await frames(2)
  for (const observer of observers) observer.disconnect()
  return redrawn.size
}
