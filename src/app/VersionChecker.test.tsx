import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { generateRoute } from './routes'

it('closes no page that was opened while the package was loading', async () => {
  const line = vi.spyOn(XMLHttpRequest.prototype, 'send').mockReturnValue()
  const saved = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  navigator.start(generateRoute, RouteTable.contactUsPage)
  const screen = await render(<PageStack />)
  navigator.push(RouteTable.appUpdatePage, { download_url: `${window.location.origin}/quovixnest.apk` })
  await screen.getByRole('button', { name: '立即更新' }).click()
  await expect.element(screen.getByRole('progressbar')).toBeVisible()
  navigator.pop()
  navigator.push(RouteTable.securityCenterPage)
  const held = line.mock.contexts as XMLHttpRequest[]
  line.mockRestore()
  for (const request of held) request.send()
  await vi.waitUntil(() => saved.mock.calls.length > 0)
  expect(navigator.top?.settings.name).toBe(RouteTable.securityCenterPage)
})
