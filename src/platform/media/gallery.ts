import { isIos } from '@/platform/isIos'
import { photoShare, shareByPhone } from '@/platform/shareByPhone'
import { UnsuitableFileError } from './describeMedia'
import { photoLibrary } from './photoLibrary'

/** How long the browser may take to copy a file that it was given. */
const handOverTime = 60_000

/** Puts a file among the phone's downloads. The app's own library is out of reach for the phone's other apps. */
export function saveToPhone(file: File) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), handOverTime)
}

/**
 * Saves pictures to the photos of an iPhone, where users look for them. Only its share sheet leads there: a download ends up in
 * the Files app. Undefined on other phones, and where sharing does not work.
 */
export async function saveToPhotos(files: File[]): Promise<'saved' | 'cancelled' | undefined> {
  if (!isIos()) return undefined
  let outcome = await shareByPhone({ files })
  if (outcome === 'tooLate') outcome = (await photoShare.askTap()) ? await shareByPhone({ files }) : 'cancelled'
  if (outcome === 'cancelled') return outcome
  return outcome === 'sent' ? 'saved' : undefined
}

/** A clip that this browser cannot play: other players of the phone may. */
const isForOthers = ({ type }: File, error: unknown) =>
  error instanceof UnsuitableFileError && error.fault === 'unreadable' && type.startsWith('video/')

/**
 * Saves a file unchanged: in the album "Quovix", and on the phone, unless the user cancels there. Throws when the disk is
 * full.
 */
export async function saveBytesToGallery(file: File): Promise<'saved' | 'cancelled'> {
  await photoLibrary.add(file, 'Quovix').catch((error) => {
    if (!isForOthers(file, error)) throw error
  })
  const outcome = await saveToPhotos([file])
  if (!outcome) saveToPhone(file)
  return outcome ?? 'saved'
}

/** A browser asks for no permission to save pictures. */
export const requestMediaPermission = async () => true
