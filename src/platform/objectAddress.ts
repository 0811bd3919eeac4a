interface HeldFile {
  address: string
  users: number
}

const held = new Map<Blob, HeldFile>()

/** Pictures that come and go within one drawing are asked for only after it: until then their files have to be there. */
const afterglow = 1000

/** An address by which `<img>` can show a file. The browser keeps the file until everybody has released it. */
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
