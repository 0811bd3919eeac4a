/*
 * Renders the delivery page in a browser with a mocked server and checks when its button sends
 * photos, when it is blocked and when it resumes. The state of the uploads comes from a spied
 * `tasks` getter of the shared `UploadImageTaskManager`; a test changes that state and then fires
 * `notifier`, since the page learns of a change by that signal. Photos get onto the page through a
 * draft that is stored before the first render.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { handOver } from '@/media/upload/handOver'
import { planSteps } from '@/media/upload/planSteps'
import { UploadImageTask } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { OrderDetail } from '@/models/OrderDetail'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { DraftStore } from '@/storage/DraftStore'
import { CameramanAddPhotoPage } from './CameramanAddPhotoPage'

vi.mock('@/media/upload/handOver')
vi.mock('@/net/ApiClient', { spy: true })

const { instance } = UploadImageTaskManager

beforeEach(() => {
  startTestPage()
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('91', {}))
})

it.each([
  { status: '6', taskType: 'uploadRaw', idle: '推荐精修', sending: '上传原片中' },
  { status: '10', taskType: 'uploadTruing', idle: '确认发送', sending: '正在上传中' },
] as const)('sends no photos in status $status while those of another order are being sent', async (row) => {
  // The task has the right type but no steps that name the order 'this', so it counts as belonging
  // to another order.
  const tasks = vi.spyOn(instance, 'tasks', 'get').mockReturnValue([new UploadImageTask('1', row.taskType, [])])
  await render(<CameramanAddPhotoPage order={OrderDetail.of({ order_id: 'this', status: row.status })} />)
  await expect.element(page.getByRole('button', { name: row.sending })).toBeDisabled()
  tasks.mockReturnValue([])
  instance.notifier.next({})
  await expect.element(page.getByRole('button', { name: row.idle })).toBeEnabled()
})

it('offers to send again after a lost connection, too', async () => {
  const steps = planSteps({ taskType: 'uploadTruing', sourceItems: [], finishParams: 'this' })
  const task = new UploadImageTask('1', 'uploadTruing', steps)
  vi.spyOn(instance, 'tasks', 'get').mockReturnValue([task])
  const resume = vi.spyOn(instance, 'resume').mockResolvedValue()
  await render(<CameramanAddPhotoPage order={OrderDetail.of({ order_id: 'this', status: '10' })} />)
  await expect.element(page.getByRole('button', { name: '正在上传中' })).toBeDisabled()
  // With a fault the task is still listed, but the button works again and must resume this very
  // task, not start a second one.
  task.fault = { kind: 'passing' }
  instance.notifier.next({})
  await page.getByRole('button', { name: '确认发送' }).click()
  expect(resume).toHaveBeenCalledExactlyOnceWith(task)
})

it.each([
  { status: '6', taskType: 'uploadRaw', button: '推荐精修' },
  { status: '10', taskType: 'uploadTruing', button: '确认发送' },
])('sends no photos in status $status if the user has left before the earlier ones were counted', async (row) => {
  vi.spyOn(instance, 'tasks', 'get').mockReturnValue([])
  const photo = await photoLibrary.add(await makeTestPhoto('a'), 'phone')
  // The draft is stored under the task type and the order id, for example 'uploadRaw this'.
  DraftStore.write(`${row.taskType} this`, { photos: [photo] })
  const order = OrderDetail.of({ order_id: 'this', status: row.status })
  navigator.push(RouteTable.cameramanAddPhotoPage, { order })
  await render(<CameramanAddPhotoPage order={order} />)
  await expect.element(page.getByRole('button', { name: '删除 a' })).toBeVisible()
  let answer = () => {}
  // Set after the first render, so requests made on opening are still answered. The executor runs
  // at once, so `answer` is the real resolver before the tap.
  vi.mocked(ApiClient.get).mockReturnValue(
    new Promise((resolve) => {
      answer = () => resolve(new ApiResponse('90', { data: [] }))
    }),
  )
  await page.getByRole('button', { name: row.button }).click()
  // Takes the page off the stack while the component stays mounted, so the late answer still
  // reaches its code.
  navigator.pop()
  answer()
  // Everything that waits for the answer goes on before this does.
  await new Promise((resolve) => setTimeout(resolve))
  // Going on would show in a different place for the two statuses: a pushed page for one, a call
  // of `handOver` for the other.
  expect(navigator.pages).toHaveLength(1)
  expect(handOver).not.toHaveBeenCalled()
})

it('offers to add photos only once the earlier ones are restored: they would be replaced', async () => {
  vi.spyOn(instance, 'tasks', 'get').mockReturnValue([])
  const photo = await photoLibrary.add(await makeTestPhoto('a'), 'phone')
  DraftStore.write('uploadRaw this', { photos: [photo] })
  // Read before the method is replaced below, which would hold this call up, too.
  const file = await photoLibrary.file(photo)
  let read = () => {}
  vi.spyOn(photoLibrary, 'file').mockReturnValue(
    new Promise((resolve) => {
      read = () => resolve(file)
    }),
  )
  await render(<CameramanAddPhotoPage order={OrderDetail.of({ order_id: 'this', status: '6' })} />)
  const add = page.getByRole('button', { name: '添加原片' })
  // The order names no number of photos, hence the limit 300.
  await expect.element(page.getByText('已选0/300')).toBeVisible()
  expect(add.query()).toBeNull()
  read()
  await expect.element(add).toBeVisible()
  await expect.element(page.getByText('已选1/300')).toBeVisible()
})
