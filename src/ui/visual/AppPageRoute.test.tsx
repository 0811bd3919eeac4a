/*
 * Runs the real navigator and PageStack in a browser and checks that three things stay in step:
 * the list of open pages, the elements drawn for them, and the depth kept in the browser's
 * history. The navigator and the history are shared by all tests here, so each test starts from
 * one page at depth 0 and is wound back to it afterwards. History steps and transitions end later
 * than the calls that cause them, which is why most checks poll.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { navigator, type PageLook, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { sendTouch } from '@/ui/sendTouch'
import { PageStack } from './AppPageRoute'

/**
 * Is called with the page's name at each render, so a test can tell which pages were redrawn.
 */
const drawn = vi.fn()

function Page({ name }: { name: string }) {
  drawn(name)
  // This one route stands for a page that fails while it is drawn.
  if (name === RouteTable.myCouponPage) throw new Error('broken page')
  return <h1>{name}</h1>
}

const look = (settings: RouteArgs): PageLook => ({
  page: <Page name={settings.name} />,
  transition: PageRouteType.cupertino,
  duration: 10,
})

const names = () => navigator.pages.map((page) => page.name)
/** Waits until the browser's history has reached a depth. */
const historyDepth = (depth: number) => expect.poll(() => window.history.state?.depth ?? 0).toBe(depth)

beforeEach(async () => {
  drawn.mockClear()
  navigator.start(look, RouteTable.mainTabPage)
  await historyDepth(0)
})

// Going back in the history is asynchronous: without the wait, a late step could arrive in the
// next test.
afterEach(async () => {
  navigator.popUntil(() => false)
  await historyDepth(0)
})

describe('the stack of pages', () => {
  it('shows the page on top and hands its result to the opener', async () => {
    const screen = await render(<PageStack />)
    // The promise settles only when the page is popped, so it is awaited after the pop; awaiting
    // it here would block the test.
    const result = navigator.push(RouteTable.securityCenterPage)
    await expect.element(screen.getByRole('heading', { name: '/securityCenterPage' })).toBeVisible()
    navigator.pop('done')
    expect(await result).toBe('done')
    await expect.element(screen.getByRole('heading', { name: '/securityCenterPage' })).not.toBeInTheDocument()
    await expect.element(screen.getByRole('heading', { name: '/' })).toBeVisible()
  })

  it('handles a pop and a push in the same task', async () => {
    await render(<PageStack />)
    navigator.push(RouteTable.securityCenterPage)
    await historyDepth(1)
    // The step back that belongs to the pop is still under way when the push follows. One page
    // above the first must still mean depth 1, so that a single Back leads to the first page.
    navigator.pop()
    navigator.push(RouteTable.contactUsPage)
    await historyDepth(1)
    window.history.back()
    await expect.poll(names).toEqual(['/'])
  })

  it('swallows the second click of a double tap on another page', async () => {
    const { container, getByRole } = await render(<PageStack />)
    navigator.push(RouteTable.securityCenterPage)
    await expect.element(getByRole('heading', { name: '/securityCenterPage' })).toBeVisible()
    const hear = vi.fn()
    container.addEventListener('click', hear)
    // The two headings lie in different pages and both clicks carry detail 1, so the click count
    // cannot give away the second one.
    for (const heading of container.querySelectorAll('h1')) {
      heading.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
    }
    expect(hear).toHaveBeenCalledOnce()
  })

  it('swallows the second click on a button that has replaced the tapped one', async () => {
    const { container } = await render(<PageStack />)
    const page = container.querySelector('[data-route]')
    const hear = vi.fn()
    // The number serves as the click's detail too: the second button gets a click with detail 2,
    // as in a double tap, and its listener must not hear it.
    for (const place of [1, 2]) {
      const button = document.createElement('button')
      page?.replaceChildren(button)
      button.addEventListener('click', () => hear(place))
      button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: place }))
    }
    expect(hear.mock.calls).toEqual([[1]])
  })

  it('goes back one page for each Back, however fast', async () => {
    await render(<PageStack />)
    navigator.push(RouteTable.securityCenterPage)
    navigator.push(RouteTable.contactUsPage)
    navigator.push(RouteTable.seachOrderPage)
    // Three pages lie above the first. Two Backs take away the upper two, which leaves depth 3 - 2
    // = 1.
    await historyDepth(3)
    window.history.back()
    window.history.back()
    await expect.poll(names).toEqual(['/', '/securityCenterPage'])
    await historyDepth(1)
  })

  it('closes a dialog before its page, and lets a page refuse Back', async () => {
    await render(<PageStack />)
    navigator.push(RouteTable.securityCenterPage)
    // Returning true tells the navigator that Back has been dealt with and the page stays.
    const refuse = vi.fn(() => true)
    const release = navigator.onBack(refuse)
    const close = vi.fn()
    navigator.openLayer({ close })
    // The page and the layer over it each take a step of the history: 1 + 1 = 2.
    await historyDepth(2)
    window.history.back()
    await expect.poll(() => close.mock.calls.length).toBe(1)
    await historyDepth(1)
    window.history.back()
    await expect.poll(() => refuse.mock.calls.length).toBe(1)
    // The refused Back has used up a step, so the depth must return to 1 for the next Back to
    // work.
    await historyDepth(1)
    expect(names()).toEqual(['/', '/securityCenterPage'])
    release()
    window.history.back()
    await expect.poll(names).toEqual(['/'])
  })

  it('opens nothing when the user goes forward in the browser’s history', async () => {
    await render(<PageStack />)
    navigator.push(RouteTable.securityCenterPage)
    await historyDepth(1)
    window.history.back()
    await expect.poll(names).toEqual(['/'])
    window.history.forward()
    await historyDepth(0)
    expect(names()).toEqual(['/'])
  })

  it('removes the pages below a new one', async () => {
    await render(<PageStack />)
    navigator.push(RouteTable.securityCenterPage)
    // The condition holds for no page, so even the first one is removed and the new page becomes
    // the bottom, at depth 0.
    navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false)
    expect(names()).toEqual(['/loginMobilePage'])
    await historyDepth(0)
    // The list changes at once, but the elements of the removed pages may stay until the
    // transition has ended.
    await expect.poll(() => document.querySelectorAll('[data-route]').length).toBe(1)
  })

  it('does not redraw covered pages, which take no taps', async () => {
    await render(<PageStack />)
    for (let count = 0; count < 9; count++) navigator.push(RouteTable.securityCenterPage)
    // A page is marked as covered only when the one above has arrived. Nine marks among ten pages
    // therefore mean that all transitions are over, and later renders come from the next push
    // alone.
    await expect.poll(() => document.querySelectorAll('[data-covered]').length).toBe(9)
    drawn.mockClear()
    navigator.push(RouteTable.contactUsPage)
    await expect.poll(() => document.querySelectorAll('[data-covered]').length).toBe(10)
    expect(drawn.mock.calls).toEqual([['/contactUsPage']])
    expect(document.querySelectorAll('[inert]')).toHaveLength(10)
  })

  it('closes a page by a swipe from its edge, also when the element under the finger is removed', async () => {
    const screen = await render(<PageStack />)
    navigator.push(RouteTable.securityCenterPage)
    const page = () => document.querySelector('[data-route="/securityCenterPage"]')
    // Waits until the opening transition has ended, so that the swipe starts on a page at rest.
    await expect.poll(() => page()?.previousElementSibling?.hasAttribute('data-covered')).toBe(true)
    const target = screen.getByRole('heading', { name: '/securityCenterPage' }).element()
    sendTouch(target, 'touchstart', { x: 5 })
    sendTouch(target, 'touchmove', { x: 50 })
    // Events sent to a removed element no longer bubble through the page, yet the swipe must go on
    // to its end.
    target.remove()
    sendTouch(target, 'touchmove', { x: 300 })
    sendTouch(target, 'touchend', { x: 300 })
    await expect.poll(names).toEqual(['/'])
  })

  it('shows a retry in place of a page that throws, and leaves the others alone', async () => {
    // React reports errors caught by a boundary on the console; this one is expected and would
    // only clutter the output.
    const silence = vi.spyOn(console, 'error').mockImplementation(() => {})
    const screen = await render(<PageStack />)
    navigator.push(RouteTable.myCouponPage)
    await expect.element(screen.getByRole('button', { name: '重新加载~' })).toBeVisible()
    await screen.getByRole('button', { name: '返回' }).click()
    await expect.element(screen.getByRole('heading', { name: '/' })).toBeVisible()
    silence.mockRestore()
  })
})
