import { expect, it } from 'vitest'
import { render } from 'vitest-browser-react'
import { LikeIcon } from './LikeIcon'

it.each([
  { count: undefined, text: '' },
  { count: '0', text: '' },
  { count: '999', text: '999' },
  { count: '1000', text: '1.0k' },
  { count: '1999', text: '2.0k' },
])('shows $count likes as "$text"', async ({ count, text }) => {
  const screen = await render(<LikeIcon liked={false} count={count} onTap={() => {}} />)
  expect(screen.getByRole('button', { name: '点赞' }).element().textContent).toBe(text)
})
