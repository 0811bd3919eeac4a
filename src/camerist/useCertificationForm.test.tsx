/*
 * Checks that the form shows picked works at once and drops a bad one later, while the thumbnail
 * check is held back by a promise that the test resolves itself.
 */
import { expect, it, vi } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import { assetsOf, recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { CertificationDraft } from './CertificationDraft'
import { useCertificationForm } from './useCertificationForm'

const photo = (title: string) => ({ id: title, title, kind: 'image', duration: 0 }) as AlbumAsset

it('shows picked works before they are checked, and removes those that cannot be shown', async () => {
  // Replaced at once by the promise's own resolve function, since its executor runs immediately.
  let check = () => {}
  const checked = new Promise<void>((resolve) => {
    check = resolve
  })
  vi.spyOn(photoLibrary, 'thumbnail').mockImplementation(async ({ title }) => {
    await checked
    return title === 'broken' ? undefined : new Blob()
  })
  const { result, act } = await renderHook(() => useCertificationForm(new CertificationDraft()))
  const works = () => assetsOf(result.current.works).map(({ title }) => title)
  const pick = (...names: string[]) =>
    act(() => result.current.changeWorks([...result.current.works, ...recordsFromAssets(names.map(photo))]))

  await pick('a', 'broken', 'b')
  // Picked while the first check still waits, so the later removal of the broken photo must not
  // lose this one.
  await pick('c')
  expect(works()).toEqual(['a', 'broken', 'b', 'c'])
  check()
  await expect.poll(works).toEqual(['a', 'b', 'c'])
  // The draft is kept apart from the shown records, so both have to lose the refused photo.
  expect(result.current.read().works?.map(({ title }) => title)).toEqual(['a', 'b', 'c'])
})
