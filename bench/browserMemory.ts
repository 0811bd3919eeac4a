import { readdirSync, readFileSync } from 'node:fs'

const read = (path: string) => {
  try {
    return readFileSync(path, 'utf8')
  } catch {
    // The process has just ended.
    return ''
  }
}

/** Megabytes that the browser with this profile folder takes, all its processes together. For Linux. */
export function browserMemory(profile: string): number {
  const processes = readdirSync('/proc')
    .filter((name) => /^\d+$/.test(name))
    .map((id) => ({ id, parent: /^PPid:\s*(\d+)/m.exec(read(`/proc/${id}/status`))?.[1] }))
  const family = processes.filter(({ id }) => read(`/proc/${id}/cmdline`).includes(profile)).map(({ id }) => id)
  for (const id of family) {
    family.push(...processes.filter((one) => one.parent === id && !family.includes(one.id)).map((one) => one.id))
  }
  if (family.length === 0) throw new Error('The browser has gone')
  const kilobytes = family.flatMap((id) =>
    Array.from(read(`/proc/${id}/smaps_rollup`).matchAll(/^Pss_(?:Anon|Shmem):\s*(\d+)/gm), ([, size]) => Number(size)),
  )
  return kilobytes.reduce((sum, size) => sum + size, 0) / 1024
}
