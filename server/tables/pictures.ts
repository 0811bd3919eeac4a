import type { SeriesSection } from '../../src/agreed/seriesParts.ts'

/** A picture as every list of pictures holds it. */
export interface Picture {
  url: string
  width: number
  height: number
  /** Name of the file that was uploaded. */
  name: string
  hash: string
  /** Bytes; 0 for a demo picture, which is drawn at the first request. */
  size: number
  uploadedAt: number
  /** Address of the full-size file, byte for byte as it was chosen. */
  original?: string
}

/**
 * Pictures that were uploaded before the thing they belong to exists: a work, a new series, an application, or the change or copy of a
 * series.
 */
export interface Draft {
  /** For a new entry its id. For an application it contains the user name, for an edit the id of the series. */
  id: string
  kind: 'work' | 'series' | 'application' | 'edit' | 'copy'
  owner: string
  changedAt: number
  pictures: (Picture & { section?: SeriesSection })[]
  /** Id of their upload. */
  task?: string
  /** The session of the phone that sends an application. */
  session?: string
  /** Addresses that an edit or a copy leaves out. */
  removed?: string[]
}

/** A picture that was uploaded for a text, which will name it by its address. */
export interface LooseUpload extends Picture {
  owner: string
  isNamed: boolean
}

/** A file that waits to be deleted, with its original. */
export interface DiscardedFile {
  url: string
  original?: string
}

export const pictureTables = {
  discardedFiles: (file: DiscardedFile) => file.url,
  drafts: (draft: Draft) => draft.id,
  looseUploads: (upload: LooseUpload) => upload.url,
}
