import { attempt } from '@/core/attempt'
import { within } from '@/core/within'
import { ApiClient } from '@/net/ApiClient'
import { serverBaseUrl } from '@/net/ServerConfig'
import { appFiles, cachedImagePath } from '@/platform/files'
import { PreferencesStore } from '@/storage/PreferencesStore'

const addressesKey = 'START_POSTER_IMAGE'
/** In milliseconds: the longest time that the start waits for a poster. */
const patience = 2000

/** A poster address ends in the name of its file. */
const pathOf = (address: string) => cachedImagePath(address.slice(address.lastIndexOf('/') + 1))

/** A random poster of those that an earlier start has stored. Undefined if none can be read. Never rejects. */
export async function loadStartPoster(): Promise<Blob | undefined> {
  const addresses = PreferencesStore.getStringList(addressesKey)
  const files = await Promise.allSettled(
    addresses.map(async (address) => within(patience, appFiles.read(pathOf(address)))),
  )
  const present = files.flatMap((file) => (file.status === 'fulfilled' ? (file.value ?? []) : []))
  return present[Math.floor(Math.random() * present.length)]
}

async function storePoster(address: string) {
  const response = await fetch(serverBaseUrl(address), { credentials: 'omit', cache: 'reload' })
  const poster = await response.blob()
  // Throws if the file is no picture: it would be an empty screen at each start.
  const drawn = await createImageBitmap(poster)
  drawn.close()
  await appFiles.write(pathOf(address), poster)
}

/** Stores the posters for the next start. */
export async function fetchStartPosters() {
  const { data } = await ApiClient.get('/main/start/')
  if (!Array.isArray(data) || data.length === 0) return
  const addresses = data.map(String)
  for (const address of addresses) await attempt('poster', () => storePoster(address))
  PreferencesStore.putStringList(addressesKey, addresses)
}
