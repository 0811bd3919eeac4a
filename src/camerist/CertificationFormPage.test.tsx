/*
 * Guards against a photo check that ends after the form has closed and would write the draft
 * again. The test holds the check open, unmounts the form, lets the check finish, and then expects
 * an empty draft store.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { startTestPage } from '@/core/startTestPage'
import { pickImages } from '@/media/picker/pickImages'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { applicationDraft, DraftStore } from '@/storage/DraftStore'
import { CertificationFormPage } from './CertificationFormPage'
import { photosAreTaken } from './takePhotos'

vi.mock('@/media/picker/pickImages')

it('keeps no picture of the identity card that was still being checked when the user left', async () => {
  startTestPage()
  const photo = await photoLibrary.add(await makeTestPhoto('front'), 'phone')
  if (!photo) throw new Error('No photo')
  vi.mocked(pickImages).mockResolvedValue([photo])
  // The promise below replaces this function at once, so calling `check` later is what ends the
  // check.
  let check = () => {}
  const thumbnail = vi.spyOn(photoLibrary, 'thumbnail').mockReturnValue(
    new Promise((resolve) => {
      check = () => resolve(new Blob())
    }),
  )
  const { unmount } = await render(<CertificationFormPage onWritten={() => {}} />)
  await page.getByRole('button', { name: '身份证正面' }).click()
  // Leaving earlier would prove nothing, because no check would be under way yet.
  await expect.poll(() => thumbnail.mock.calls).toHaveLength(1)
  await unmount()
  // The form closes in a task of its own.
  await new Promise((resolve) => setTimeout(resolve))
  check()
  // Without this wait, the expectation could pass before a late write happens.
  await photosAreTaken()
  expect(DraftStore.read(applicationDraft)).toBeUndefined()
})
