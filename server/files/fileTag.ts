import type { Stats } from 'node:fs'

/** Tells the content of a file from any other that has been under its name. */
export const fileTag = ({ size, mtimeMs }: Stats) => `"${size.toString(16)}-${Math.round(mtimeMs).toString(16)}"`
