/** A picture as every list of pictures holds it. */
export interface Picture {
  url: string
  width: number
  height: number
  /** Name of the file that was uploaded. */
  name: string
  hash: string
  /** Bytes; 0 for a demo picture, which is made when somebody first looks at it. */
  size: number
  uploadedAt: number
  /** Address of the full-size file, byte for byte as it was chosen. */
  original?: string
}

/** Where in a series a picture stands. */
export type SeriesSection = 'desc' | 'stylistic' | 'view' | 'intro' | 'cover'

/**
 * Pictures that have come before what they belong to: a work, a new series, an application, or a series that is being edited or
 * copied.
 */
export interface Draft {
  /** That of the entry to come; an application has its user's name, an edit the id of its series, both with more words. */
  id: string
  kind: 'work' | 'series' | 'application' | 'edit' | 'copy'
  owner: string
  changedAt: number
  pictures: (Picture & { section?: SeriesSection })[]
  /** The upload that they came with. */
  task?: string
  /** Of the phone that sends an application. */
  session?: string
  /** Addresses that an edit or a copy leaves out. */
  removed?: string[]
}

/** A picture that a text will name by its address. */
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
