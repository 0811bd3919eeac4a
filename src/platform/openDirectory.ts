/** Folder and name of a file in the browser's private file system. */
export function splitPath(path: string): { folders: string[]; name: string } {
  const folders = path.split('/')
  return { name: folders.pop() as string, folders }
}

export async function openDirectory(folders: readonly string[], { create }: { create: boolean }) {
  let directory = await globalThis.navigator.storage.getDirectory()
  for (const folder of folders) directory = await directory.getDirectoryHandle(folder, { create })
  return directory
}
