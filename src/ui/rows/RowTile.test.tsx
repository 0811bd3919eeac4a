/*
 * Renders an InfoListTile that has a tap handler beside a button with its own, and counts which of
 * the two handlers each click reaches.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { PillButton } from '@/ui/controls/PillButton'
import { InfoListTile } from './RowTile'

it('takes the taps beside its buttons, and those only', async () => {
  const open = vi.fn()
  const follow = vi.fn()
  const button = <PillButton onTap={follow}>关注</PillButton>
  const screen = await render(<InfoListTile title="林见鹿" subtitle="杭州" trailing={button} onTap={open} />)
  await screen.getByRole('button', { name: '关注' }).click()
  // A tap on the button must not open the row as well.
  expect([follow.mock.calls.length, open.mock.calls.length]).toEqual([1, 0])
  // Forced, because the button that takes the tap lies under the text.
  await screen.getByText('林见鹿').click({ force: true })
  expect([follow.mock.calls.length, open.mock.calls.length]).toEqual([1, 1])
})
