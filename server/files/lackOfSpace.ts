import { statfsSync } from 'node:fs'

/** Bytes that uploads leave free for the database. Photos wait on phones until there is more space. */
const reserve = 200 * 1024 * 1024

/** An error if the disk is nearly full. Check it for each chunk: many long uploads may arrive at the same time. */
export function lackOfSpace(folder: string): Error | null {
  const { bavail, bsize } = statfsSync(folder)
  if (bavail * bsize >= reserve) return null
  return Object.assign(new Error('The disk is nearly full: no uploads'), { code: 'ENOSPC' })
}
