const files = new Map<string, Promise<unknown>>()

async function fetchFile(name: string): Promise<unknown> {
  const response = await fetch(`/assets/data/${name}`, { signal: AbortSignal.timeout(30_000) })
  return response.json()
}

/** Reads a file of `assets/data`, which is fetched once. It fails when there is no answer; the next call then asks anew. */
export function readAppData<Content>(name: string): Promise<Content> {
  const file = files.get(name) ?? fetchFile(name)
  files.set(name, file)
  file.catch(() => files.delete(name))
  return file as Promise<Content>
}
