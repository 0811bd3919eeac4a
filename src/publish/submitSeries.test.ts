/*
 * Publishes a series twice against a test server, where the first request is carried out but its
 * answer is lost. The draft has to survive that failure, so that the user can change it and send
 * it again under the same spu_id. Afterwards the server must hold one entry with the later title,
 * and the form must be empty.
 */
import { expect, it, vi } from 'vitest'
import { startTestPage } from '@/core/startTestPage'
import { photographer, startTestQueue } from '@/media/upload/startTestQueue'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesType } from '@/models/SeriesType'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { SeriesPublishForm } from './SeriesPublishForm'
import { submitSeries } from './submitSeries'

// The test runs in Node, without a page.
vi.mock('@/ui/dialogs/LoadingDialog', () => ({ LoadingDialog: { show() {}, hide() {} } }))
// An incomplete form would only reach this empty function, and nothing would be sent; the check of
// the published entry at the end would then fail.
vi.mock('./tellIncomplete', () => ({ tellIncomplete: vi.fn() }))

it('publishes a series once, with its latest text, if the first answer was lost', async () => {
  const { server, visitor } = await startTestQueue('drafts')
  startTestPage()
  AppGlobals.currentUser = UserProfile.of({ username: photographer })
  const written = () => SeriesPublishForm.of(SeriesType.Publish)
  // The server gives the id before anything is published. Both requests carry it, which lets the
  // server see that they mean the same series.
  const { spu_id } = await visitor.get('/works/up_series')
  const images = [UploadedImage.of({ img_url: 'files/a.jpg' })]
  const number = {
    negative_numbers: '9',
    refinement_numbers: '9',
    video_long: '9',
    suit_numbers: '1',
    people_numbers: '1',
  }
  const item = {
    package_title: '轻写真',
    basic_price: '99',
    extra_refinement_per_price: '0',
    shoot_hour: '2',
    ...number,
  }
  written().changeImages({ desc: images, stylistic: images, view: images, intro: images, cover: images })
  written().change({
    ...{ spu_id: String(spu_id), title: '晨雾', category: '1001', style: ['2001'], scene: '3001', service: '4001' },
    ...{ limit: { provinceName: '浙江省' }, desc: '一', stylistic: '二', viewfinder: '三', introduce: '四' },
    ...{ packages: [item], schedule_range: '2026-01-01,2036-01-01', work_hours: '08:00,18:00', workdays: [1] },
    ...{ place_name: '断桥', place_address: '北山街', early: '5分钟' },
  })

  // Lets the server finish its work first and cuts the connection afterwards. The series is
  // stored, but the client sees a failed request.
  server.interfere = async (call, take) => {
    await take()
    call.request.raw.socket.destroy()
  }
  await submitSeries()
  server.interfere = undefined
  // The form is reset only after a successful answer, so the draft is still there.
  expect(written().form.value.title).toBe('晨雾')
  written().change({ title: '晚霞' })
  await submitSeries()
  // toMatchObject also compares the length of an array, so a second entry with this id would fail
  // the test.
  const published = server.relations.entriesOf(photographer).filter(({ id }) => id === spu_id)
  expect(published).toMatchObject([{ form: { title: '晚霞' }, isOnSale: true }])
  // The next new series begins empty.
  expect(written().form.value).toMatchObject({ title: '', spu_id: '' })
})
