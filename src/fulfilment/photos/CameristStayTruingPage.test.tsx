/*
 * Runs the page against a faked server through a failed load, a good one and another failure, and
 * checks that the count and the copy button depend on photos having arrived once.
 */
import { NEVER } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { eventBus, OrderPhotosChangedEvent } from '@/core/eventBus'
import { startTestPage } from '@/core/startTestPage'
import { OrderDetail } from '@/models/OrderDetail'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { CameristStayTruingPage } from './CameristStayTruingPage'

// The spy option keeps the real module and lets single methods be replaced.
vi.mock('@/net/ApiClient', { spy: true })

it('counts the photos and copies their names once they are there, also after a failed reload', async () => {
  // Pictures that never arrive keep the test free of image data.
  vi.spyOn(ImageCacheManager.instance, 'picture').mockReturnValue(NEVER)
  const order = { order_id: '1', status: '10', camerist_id: 'deer' }
  // Code '0' makes a load fail, '90' lets it succeed.
  let photos = new ApiResponse('0')
  let asked = 0
  vi.mocked(ApiClient.get).mockImplementation(async (path) => {
    if (path !== '/orders/get_to_be_refines/') return new ApiResponse('90', { data: order })
    asked++
    return photos
  })
  startTestPage()
  await render(<CameristStayTruingPage order={OrderDetail.of(order)} />)
  const copy = page.getByRole('button', { name: '一键复制文件名' })
  await expect.element(page.getByText('加载失败')).toBeVisible()
  // No photos are known yet, so there are no names to copy.
  expect(copy.elements()).toEqual([])
  photos = new ApiResponse('90', { data: [{ img_url: 'photos/a', name: 'a' }] })
  eventBus.fire(new OrderPhotosChangedEvent())
  const heading = page.getByRole('heading', { name: '待精修（1张）' })
  await expect.element(heading).toBeVisible()

  photos = new ApiResponse('0')
  eventBus.fire(new OrderPhotosChangedEvent())
  // The third request is the failing reload, after the failed first load and the good second one.
  // Waiting for it makes sure that the copy below happens after that reload was asked for.
  await expect.poll(() => asked).toBe(3)
  await copy.click()
  await expect.element(page.getByText('复制成功')).toBeVisible()
  await expect.element(heading).toBeVisible()
})
