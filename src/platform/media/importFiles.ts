import { AppLogger } from '@/core/AppLogger'
import { DatabaseElsewhereError } from '@/platform/database'
import { type MediaFault, type MediaLimits, UnsuitableFileError } from './describeMedia'
import { type AlbumAsset, photoLibrary } from './photoLibrary'

interface ImportOptions extends MediaLimits {
  /** Called before each file. */
  onProgress?: (done: number, total: number) => void
  /** Called with each file that has come in. */
  onAdded?: (asset: AlbumAsset) => void
  /** Leaves out the files whose turn has not come. */
  signal?: AbortSignal
}

export interface ImportOutcome {
  /** What has come in, in the order given. */
  assets: AlbumAsset[]
  refused: { name: string; fault: MediaFault }[]
  /** So many did not fit on the phone any more. */
  missing: number
}

/** Copies what the phone's file chooser has brought into the library. One bad file does not keep the others out. */
export const importFiles = (files: readonly File[], options: ImportOptions = {}): Promise<ImportOutcome> =>
  photoLibrary.holdThumbnails(() => importEach(files, options))

async function importEach(
  files: readonly File[],
  { onProgress, onAdded, signal, ...limits }: ImportOptions,
): Promise<ImportOutcome> {
  const outcome: ImportOutcome = { assets: [], refused: [], missing: 0 }
  for (const [index, file] of files.entries()) {
    if (signal?.aborted) break
    onProgress?.(index, files.length)
    try {
      const asset = await photoLibrary.add(file, 'phone', limits)
      outcome.assets.push(asset)
      onAdded?.(asset)
    } catch (error) {
      // A notice says that another window has the library now.
      if (error instanceof DatabaseElsewhereError) break
      if ((error as Error).name === 'QuotaExceededError') {
        outcome.missing = files.length - index
        break
      }
      if (!(error instanceof UnsuitableFileError)) AppLogger.warning(error, 'importFiles')
      const fault = error instanceof UnsuitableFileError ? error.fault : 'out of reach'
      outcome.refused.push({ name: file.name, fault })
    }
  }
  return outcome
}
