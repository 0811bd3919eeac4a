import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { PageScaffold } from './PageScaffold'

it('remembers the height of a keyboard that shrinks the window, and ignores a rotation of the phone', async () => {
  await page.viewport(375, 812)
  await render(
    <PageScaffold>
      <input aria-label="昵称" />
    </PageScaffold>,
  )
  await page.viewport(375, 500)
  await page.viewport(375, 812)
  expect(ScreenMetrics.keyboardHeight).toBe(0)
  await page.getByLabelText('昵称').click()
  await page.viewport(812, 375)
  await page.viewport(375, 812)
  expect(ScreenMetrics.keyboardHeight).toBe(0)
  await page.viewport(375, 520)
  await expect.poll(() => ScreenMetrics.keyboardHeight).toBe(292)
})
