import { saveToPhone, saveToPhotos } from '@/platform/media/gallery'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'

/*
 * One file for an album
 *
 * A browser lets one file through that nobody has tapped for, and says nothing of the others that it holds back. So an album
 * reaches the phone as a single archive. It is put together from files on the disk, and the browser keeps it there too. The
 * share of an iPhone takes them all as they are.
 */

/** Hands an album of the library to the phone. Tells how many of its photos are missing, or that he does not want them there. */
export async function saveAlbum(
  name: string,
  assets: readonly (AlbumAsset | undefined)[],
): Promise<number | 'cancelled'> {
  const photos: File[] = []
  const names = new Set<string>()
  for (const asset of assets) {
    const file = asset && (await photoLibrary.file(asset))
    if (file) photos.push(new File([file], freeName(asset.title, names), { type: file.type }))
  }
  const missing = assets.length - photos.length
  const [first] = photos
  if (!first) return missing
  const outcome = await saveToPhotos(photos)
  if (outcome) return outcome === 'saved' ? missing : outcome
  if (assets.length === 1) saveToPhone(first)
  else saveToPhone(new File([await archive(photos)], `${name}.zip`, { type: 'application/zip' }))
  return missing
}

async function archive(files: readonly File[]): Promise<Blob> {
  const { downloadZip, predictLength } = await import('client-zip')
  const zip = await downloadZip(files)
    .blob()
    .catch(() => undefined)
  // Nothing but the disk is needed for it.
  if (zip?.size !== Number(predictLength(files))) throw new DOMException('', 'QuotaExceededError')
  return zip
}

/** Cameras number their photos anew, and a name must not lead out of the folder that it is unpacked into. */
function freeName(title: string, taken: Set<string>): string {
  const plain = title.replace(/[/\\:*?"<>|\p{Cc}]/gu, '_').replace(/^\.+/, '') || '照片'
  const end = plain.lastIndexOf('.')
  const [stem, ending] = end > 0 ? [plain.slice(0, end), plain.slice(end)] : [plain, '']
  let name = plain
  for (let count = 2; taken.has(name.toLowerCase()); count++) name = `${stem} (${count})${ending}`
  taken.add(name.toLowerCase())
  return name
}
