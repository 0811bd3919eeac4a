interface HeldFile {
  address: string
  users: number
}

const held = new Map<Blob, HeldFile>()

/** Milliseconds until a released address is revoked: the browser may still load a picture that was removed in the same render. */
const afterglow = 1000

/** An address by which `<img>` can show a file. The browser keeps the file until each caller has released it. */
export function holdAddress(file: Blob): string {
  const entry = held.get(file) ?? { address: URL.createObjectURL(file), users: 0 }
  entry.users++
  held.set(file, entry)
  return entry.address
}

export function releaseAddress(file: Blob | undefined) {
  const entry = file && held.get(file)
  if (!entry) return
  setTimeout(() => {
    entry.users--
    if (entry.users > 0) return
    held.delete(file)
    URL.revokeObjectURL(entry.address)
  }, afterglow)
}
