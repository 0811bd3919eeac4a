import { saveToPhone, saveToPhotos } from '@/platform/media/gallery'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'

/*
 * One file for an album
 *
 * Without a tap of the user, a browser saves one file and silently blocks further ones. So an album is saved as a single zip
 * archive. It is built from files on the disk, and the browser keeps it there, too. The share sheet of an iPhone takes all
 * files as they are.
 */

/** Saves an album of the library to the phone. Returns how many of its photos are missing, or `cancelled` if the user declined. */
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
  // Building the archive needs nothing but disk space, so a failure means that the disk is full.
  if (zip?.size !== Number(predictLength(files))) throw new DOMException('', 'QuotaExceededError')
  return zip
}

/** A unique and safe file name: cameras reuse their numbers, and a path in a name could unpack the file elsewhere (zip slip). */
function freeName(title: string, taken: Set<string>): string {
  const plain = title.replace(/[/\\:*?"<>|\p{Cc}]/gu, '_').replace(/^\.+/, '') || '照片'
  const end = plain.lastIndexOf('.')
  const [stem, ending] = end > 0 ? [plain.slice(0, end), plain.slice(end)] : [plain, '']
  let name = plain
  for (let count = 2; taken.has(name.toLowerCase()); count++) name = `${stem} (${count})${ending}`
  taken.add(name.toLowerCase())
  return name
}
