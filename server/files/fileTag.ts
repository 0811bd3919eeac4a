import type { Stats } from 'node:fs'

/** The ETag of a file. It changes with the content. */
export const fileTag = ({ size, mtimeMs }: Stats) => `"${size.toString(16)}-${Math.round(mtimeMs).toString(16)}"`
