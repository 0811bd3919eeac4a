import { saveToPhone } from '@/platform/media/gallery'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'

/*
 * One file for an album
 *
 * A browser lets one file through that nobody has tapped for, and says nothing of the others that it holds back. So an album
 * reaches the phone as a single archive. It is put together from files on the disk, and the browser keeps it there too.
 */

interface ArchivedFile {
  name: string
  input: Blob
}

/** Hands an album of the library to the phone. Tells how many of its photos are missing. */
export async function saveAlbum(name: string, assets: readonly (AlbumAsset | undefined)[]): Promise<number> {
  const files: ArchivedFile[] = []
  const names = new Set<string>()
  for (const asset of assets) {
    const input = asset && (await photoLibrary.file(asset))
    if (input) files.push({ name: freeName(asset.title, names), input })
  }
  const [first] = files
  if (first && assets.length === 1) saveToPhone(new File([first.input], first.name, { type: first.input.type }))
  else if (first) saveToPhone(new File([await archive(files)], `${name}.zip`, { type: 'application/zip' }))
  return assets.length - files.length
}

async function archive(files: readonly ArchivedFile[]): Promise<Blob> {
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
