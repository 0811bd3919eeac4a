import type { Call } from '../call.ts'
import type { Ground } from '../ground.ts'
import type { Account } from '../tables/people.ts'
import type { Picture } from '../tables/pictures.ts'

/** The pictures that a text names, as far as its author may use them: own uploads, and photos of the order. */
export function findPictures({ store }: Ground, { username }: Account, addresses: readonly string[], orderId?: string) {
  const { looseUploads, orderPhotos } = store.tables
  return [...new Set(addresses)].flatMap((address): Picture[] => {
    const photo = orderPhotos.get(address)
    if (photo && photo.orderId === orderId) return [photo.picture]
    const upload = looseUploads.get(address)
    if (upload?.owner !== username) return []
    const { owner, isNamed, ...picture } = upload
    return [picture]
  })
}

/** Stores a picture for a text that will name it later. Sent again, it is kept as long as a new one. */
export const takeLoosePicture = ({ store, relations, uploads, clock }: Ground, call: Call) =>
  uploads.take(call, 'image', () => {
    const owner = call.me.username
    const { looseUploads } = store.tables
    return {
      held: relations.looseUploadsOf(owner),
      add: (picture) => void looseUploads.put({ ...picture, owner, isNamed: false }),
      again({ url }) {
        const upload = looseUploads.get(url)
        if (upload) looseUploads.put({ ...upload, uploadedAt: clock.now(), isNamed: false })
      },
    }
  })

/** Named by a text, an upload stays. */
export function keepPictures({ store }: Ground, pictures: readonly Picture[]) {
  const { looseUploads } = store.tables
  for (const { url } of pictures) {
    const upload = looseUploads.get(url)
    if (upload && !upload.isNamed) looseUploads.put({ ...upload, isNamed: true })
  }
}
