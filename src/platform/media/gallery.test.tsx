import { afterEach, describe, expect, it, vi } from 'vitest'
import { isIos } from '@/platform/isIos'
import { photoShare } from '@/platform/shareByPhone'
import { saveBytesToGallery, saveToPhotos } from './gallery'

vi.mock('@/platform/isIos', { spy: true })

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

it('saves a clip that only other players can play, but no web page that was sent in place of a photo', async () => {
  const names: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    names.push(this.download)
  })
  await saveBytesToGallery(new File(['in a way of its own'], 'clip.mov', { type: 'video/quicktime' }))
  const page = new File(['<p>Please log in to this network</p>'], 'photo.jpg', { type: 'text/html' })
  await expect(saveBytesToGallery(page)).rejects.toThrow()
  expect(names).toEqual(['clip.mov'])
})

describe('on an iPhone', () => {
  const photo = new File(['a photo'], 'photo.jpg', { type: 'image/jpeg' })

  it.each([
    { tap: 'just now', isActive: true, wants: false, outcome: 'saved', shared: 1 },
    { tap: 'long ago, and again', isActive: false, wants: true, outcome: 'saved', shared: 1 },
    { tap: 'long ago', isActive: false, wants: false, outcome: 'cancelled', shared: 0 },
  ])('shares pictures only shortly after a tap. Tapped $tap', async ({ isActive, wants, outcome, shared }) => {
    vi.mocked(isIos).mockReturnValue(true)
    const share = vi.fn(async () => {})
    const activation = { isActive }
    vi.stubGlobal('navigator', { canShare: () => true, share, userActivation: activation })
    photoShare.askTap = async () => {
      activation.isActive = wants
      return wants
    }
    expect(await saveToPhotos([photo])).toBe(outcome)
    expect(share).toHaveBeenCalledTimes(shared)
  })
})
