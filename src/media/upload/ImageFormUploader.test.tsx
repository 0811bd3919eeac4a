/*
 * Checks the uploader with the network request replaced, while photos are really made and
 * compressed. The first test changes the account before and during a request, and the second
 * compares the replies with the order of the photos.
 */
import { expect, it, vi } from 'vitest'
import { ApiClient } from '@/net/ApiClient'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { ImageFormUploader } from './ImageFormUploader'

it('sends nothing with the login of the next account, however long the photos take', async () => {
  const request = vi.spyOn(ApiClient, 'request').mockResolvedValue({ ret: '90' })
  const account = vi.spyOn(ApiClient, 'currentUsername').mockReturnValue('304')
  const photo = await makeTestPhoto('face.jpg')
  const sent = ImageFormUploader.uploadAll([photo, photo], '/usr/up_photo/', 'images')
  // `uploadAll` has noted account 304 before its first wait, so this change comes while the photos
  // are still being prepared. Both share one form, hence a single answer.
  account.mockReturnValue('305')
  expect((await sent).map(({ ok }) => ok)).toEqual([false])
  expect(request).not.toHaveBeenCalled()

  // The account changes during the upload: no success, or the form would send its next request with the new login.
  request.mockImplementation(async () => {
    // The account is 305 when this form is posted and changes before the reply, so even the
    // server's success must not count.
    account.mockReturnValue('304')
    return { ret: '90' }
  })
  expect((await ImageFormUploader.uploadAll([photo], '/usr/up_photo/', 'images')).map(({ ok }) => ok)).toEqual([false])
  account.mockRestore()
})

it('returns an outcome for each photo, in the order given, also for a deleted one', async () => {
  vi.spyOn(ApiClient, 'request').mockImplementation(async (_method, _path, form) => {
    // Echoes the file's name, which shows whose reply stands at which place.
    const { name } = (form as FormData).get('image') as File
    return { ret: '90', data: name }
  })
  const files = await Promise.all(['a.jpg', 'gone.jpg', 'c.jpg'].map((name) => makeTestPhoto(name)))
  const photos = await Promise.all(files.map((file) => photoLibrary.add(file, 'phone')))
  // Its record remains in `photos`, so the uploader finds the file missing only on opening it.
  // That photo gets its own answer without a request, and the others still go out.
  await photoLibrary.remove(photos[1] as (typeof photos)[number])
  const replies = await ImageFormUploader.uploadEach(photos, '/usr/check/')
  expect(replies.map((reply) => (reply.ok ? reply.data : reply.reasonOr('提交失败,请重试')))).toEqual([
    'a.jpg',
    '有照片无法读取，请移除后重试',
    'c.jpg',
  ])
})
