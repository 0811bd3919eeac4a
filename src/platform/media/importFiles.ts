import { AppLogger } from '@/core/AppLogger'
import { DatabaseElsewhereError } from '@/platform/database'
import { type MediaFault, type MediaLimits, UnsuitableFileError } from './describeMedia'
import { type AlbumAsset, photoLibrary } from './photoLibrary'

interface ImportOptions extends MediaLimits {
  /** Called before each file. */
  onProgress?: (done: number, total: number) => void
  /** Called with each imported file. */
  onAdded?: (asset: AlbumAsset) => void
  /** Once it is aborted, the remaining files are skipped. */
  signal?: AbortSignal
}

export interface ImportOutcome {
  /** The imported files, in the order given. */
  assets: AlbumAsset[]
  refused: { name: string; fault: MediaFault }[]
  /** How many files did not fit on the phone. */
  missing: number
}

/** Copies files from the phone's file chooser into the library. An unsuitable file does not stop the others. */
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
      // Another window has the library now, and a notice says so.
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
