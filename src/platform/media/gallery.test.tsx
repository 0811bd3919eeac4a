import { afterEach, expect, it, vi } from 'vitest'
import { saveBytesToGallery } from './gallery'

afterEach(() => vi.restoreAllMocks())

it('hands over a clip that only other players know, but no page that came in the place of a photo', async () => {
  const names: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    names.push(this.download)
  })
  await saveBytesToGallery(new File(['in a way of its own'], 'clip.mov', { type: 'video/quicktime' }))
  const page = new File(['<p>Please log in to this network</p>'], 'photo.jpg', { type: 'text/html' })
  await expect(saveBytesToGallery(page)).rejects.toThrow()
  expect(names).toEqual(['clip.mov'])
})
