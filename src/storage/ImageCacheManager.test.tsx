/*
 * Checks that the addresses from `picture` can really be drawn, and how long they last. The
 * picture is a blob behind an object URL, so no server is needed. Before each test one manager
 * loads and stores it, then a new one with empty memory takes over.
 */
import { firstValueFrom } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { openDatabase } from '@/platform/database'
import { appFiles, cachedImagePath } from '@/platform/files'
import { CacheObjectDao, type CacheObjectRecord } from './CacheObjectDao'
import { ImageCacheManager } from './ImageCacheManager'

const drawing = new Blob(['<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>'], { type: 'image/svg+xml' })

/** Width of the picture behind an address; 0 when it cannot be shown. */
async function widthOf(address: string | undefined) {
  // A failed `decode` is swallowed, because `naturalWidth` is then 0 and tells the same.
  const image = new Image()
  image.src = address ?? ''
  await image.decode().catch(() => {})
  return image.naturalWidth
}

function watch(manager: ImageCacheManager, url: string) {
  const addresses: string[] = []
  const subscription = manager.picture(url).subscribe((address) => addresses.push(address))
  return { addresses, close: () => subscription.unsubscribe() }
}

let url: string
let record: CacheObjectRecord | undefined
let manager: ImageCacheManager

/** A picture stored by an earlier start. */
beforeEach(async () => {
  await openDatabase()
  url = URL.createObjectURL(drawing)
  await firstValueFrom(new ImageCacheManager().picture(url))
  // Waits for the record, since the address can come before it is written.
  record = await vi.waitUntil(() => CacheObjectDao.findByUrl(url))
  manager = new ImageCacheManager()
})

it('gives a picture one address, which is valid as long as a view shows it', async () => {
  const first = watch(manager, url)
  await vi.waitUntil(() => first.addresses.length > 0)
  const second = watch(manager, url)
  // Known by now, so it is there for the first frame.
  expect(second.addresses).toEqual(first.addresses)
  // Both views share the address, so it must outlive the first one. Only closing the second
  // releases it, and the width falls from 7 to 0.
  first.close()
  expect(await widthOf(second.addresses[0])).toBe(7)
  second.close()
  await expect.poll(() => widthOf(second.addresses[0])).toBe(0)
})

it('loads a picture again when its file was deleted while the app runs', async () => {
  // Puts the picture into this manager's memory. The next view therefore gets its first address
  // from there, and the second after the lookup has missed the file and loaded it again.
  await firstValueFrom(manager.picture(url))
  await appFiles.remove(cachedImagePath(record?.relativePath ?? ''))
  const { addresses } = watch(manager, url)
  await vi.waitUntil(() => addresses.length === 2)
  expect(await widthOf(addresses[1])).toBe(7)
})
