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

/** A clip that this browser cannot play: other players of the phone may. */
const isForOthers = ({ type }: File, error: unknown) =>
  error instanceof UnsuitableFileError && error.fault === 'unreadable' && type.startsWith('video/')

/** Saves what a person asked for, as it came: in the album "Quovix", and on the phone. It fails when there is no room. */
export async function saveBytesToGallery(file: File): Promise<void> {
  await photoLibrary.add(file, 'Quovix').catch((error) => {
    if (!isForOthers(file, error)) throw error
  })
  saveToPhone(file)
}

/** A browser asks for no permission to save pictures. */
export const requestMediaPermission = async () => true
