/*
 * Taps a bar with two panels and one plain tab in quick succession, then checks which panel is
 * left open, if any.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-react'
import { DropdownPanel, DropdownTabBar, SelectedIndexController } from './DropdownTabBar'

const items = [{ title: '排序' }, { title: '日期' }, { title: '最新', hasPanel: false }]

// While a panel is open, a tap on another tab with a panel only closes it; a third tap opens the
// new one. The plain tab leaves it open.
it.each([
  { taps: ['排序'], open: '排序的选项' },
  { taps: ['排序', '排序'], open: undefined },
  { taps: ['排序', '排序', '排序'], open: '排序的选项' },
  { taps: ['排序', '最新'], open: '排序的选项' },
  { taps: ['排序', '日期'], open: undefined },
  { taps: ['排序', '日期', '日期'], open: '日期的选项' },
])('after quick taps on $taps shows $open', async ({ taps, open }) => {
  const controller = new SelectedIndexController()
  const screen = await render(
    <>
      <DropdownTabBar controller={controller} items={items} />
      <div style={{ position: 'relative', height: 400 }}>
        <DropdownPanel
          controller={controller}
          entries={[{ content: <p>排序的选项</p>, height: 100 }, { content: <p>日期的选项</p>, height: 200 }, {}]}
        />
      </div>
    </>,
  )
  // Clicks without waiting in between, so React may not have drawn the first before the second.
  for (const title of taps) (screen.getByRole('button', { name: title }).element() as HTMLElement).click()
  // A closed panel can stay mounted but is `inert`, so its text does not count.
  const panel = () => [...document.querySelectorAll('p')].find((text) => !text.closest('[inert]'))
  await expect.poll(() => panel()?.textContent).toBe(open)
})
