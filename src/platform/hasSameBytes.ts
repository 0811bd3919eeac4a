/** Different files mostly differ early. */
const beginning = 16 * 1024
const portion = 1024 * 1024

/** Whether two files hold the same. They are read in portions: a clip may not fit into the memory. */
export async function hasSameBytes(one: Blob, other: Blob): Promise<boolean> {
  if (one.size !== other.size) return false
  for (let start = 0, end = beginning; start < one.size; start = end, end += portion) {
    const read = async (file: Blob) => new Uint8Array(await file.slice(start, end).arrayBuffer())
    const [bytes, others] = await Promise.all([read(one), read(other)])
    if (bytes.some((byte, place) => byte !== others[place])) return false
  }
  return true
}
