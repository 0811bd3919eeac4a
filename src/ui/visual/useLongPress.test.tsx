/*
 * Plays a long press with synthetic pointer events, which bubble so that React's handlers and the
 * listeners on `window` get them.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { PopupOverlays } from '@/ui/dialogs/PopupOverlays'
import { useLongPress } from './useLongPress'

const Held = () => <span {...useLongPress(() => PopupOverlays.showCopyMenu(44))}>标题</span>

it('keeps the menu of a long press open when the finger is lifted, until the next tap', async () => {
  const screen = await render(<Held />)
  const send = (target: Element, type: string) => target.dispatchEvent(new PointerEvent(type, { bubbles: true }))
  // No `pointerup` follows yet, as it would clear the 500 ms timer that opens the menu.
  send(screen.getByText('标题').element(), 'pointerdown')
  const menu = page.getByRole('dialog', { name: '拷贝' })
  await expect.element(menu).toBeVisible()
  const layer = menu.element()
  for (const type of ['pointerup', 'click']) send(layer, type)
  expect(layer.closest('[data-leaving]')).toBeNull()
  // This `pointerdown` ends the swallowing of clicks, so the click now reaches the layer.
  for (const type of ['pointerdown', 'pointerup', 'click']) send(layer, type)
  await expect.element(menu).not.toBeInTheDocument()
})
