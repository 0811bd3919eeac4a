/*
 * Counts how often the image cache loads a picture that many views want, and whether a later view
 * gets it without a wait.
 */
import { ImageCacheManager } from '@/storage/ImageCacheManager'

const address = () => `${window.location.origin}/files/seed/photo-017.jpg_200x200`

const requests = () => performance.getEntriesByName(address()).length

/**
 * `next` may be called while `subscribe` still runs. Then `isWaiting` is still false, and the
 * picture was there at once.
 */
const show = () =>
  new Promise<{ atOnce: boolean }>((resolve, reject) => {
    let isWaiting = false
    ImageCacheManager.instance
      .picture(address())
      .subscribe({ next: () => resolve({ atOnce: !isWaiting }), error: reject })
    isWaiting = true
  })

/** Twenty views ask for one picture together, and one more asks later. */
export async function pictureRequests(): Promise<{ downloads: number; waits: number }> {
  await Promise.all(Array.from({ length: 20 }, show))
  const { atOnce } = await show()
  return { downloads: requests(), waits: atOnce ? 0 : 1 }
}
