import { statfsSync } from 'node:fs'

/** Records have room, however much somebody sends: photos wait on phones until there is more. */
const reserve = 200 * 1024 * 1024

/** Why nothing more is taken in. Ask it for each piece: many long ones may be on their way together. */
export function lackOfSpace(folder: string): Error | null {
  const { bavail, bsize } = statfsSync(folder)
  if (bavail * bsize >= reserve) return null
  return Object.assign(new Error('The disk is nearly full: no uploads'), { code: 'ENOSPC' })
}
