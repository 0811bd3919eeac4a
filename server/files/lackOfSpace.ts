import { statfsSync } from 'node:fs'

/**
 * Bytes that each kind leaves free on the disk. Photos leave more of them, so that they alone never stop the chats: they wait on phones until
 * there is more space.
 */
const reserve = { photos: 200 * 1024 * 1024, chats: 100 * 1024 * 1024 }

/** An error if the disk is nearly full. Check it for each chunk: many long uploads may arrive at the same time. */
export function lackOfSpace(folder: string, kind: keyof typeof reserve): Error | undefined {
  const { bavail, bsize } = statfsSync(folder)
  if (bavail * bsize >= reserve[kind]) return undefined
  return Object.assign(new Error(`The disk is nearly full: no more ${kind}`), { code: 'ENOSPC' })
}
