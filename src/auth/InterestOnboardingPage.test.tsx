/*
 * Runs the same scenario on both onboarding pages: four choices enable the button, three disable
 * it, and going on leaves the next page as the only one. Each row gives the page, the label
 * expected with three choices, and the route that must follow.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { CameristOnboardingPage, InterestOnboardingPage } from './InterestOnboardingPage'

it.each([
  [InterestOnboardingPage, '至少关注4个兴趣（3/4）', RouteTable.recommendPhotographerPage],
  [CameristOnboardingPage, '至少关注4个摄影师（3/4）', RouteTable.mainTabPage],
])('goes on from %o with four choices', async (Page, tooFew, next) => {
  startTestPage(RouteTable.interestedContentPage)
  await render(<Page />)
  const box = (index: number) => page.getByRole('checkbox').nth(index)
  for (const index of [0, 1, 2, 3]) await box(index).click()
  await expect.element(page.getByRole('button', { name: '下一步' })).toBeEnabled()
  // A second tap takes entry 1 back, so 0, 2 and 3 remain and the label counts 3/4.
  await box(1).click()
  await expect.element(page.getByRole('button', { name: tooFew })).toBeDisabled()
  // Any other entry makes up the number: 0, 2, 3 and 5.
  await box(5).click()
  await page.getByRole('button', { name: '下一步' }).click()
  expect(navigator.pages.map(({ name }) => name)).toEqual([next])
})
