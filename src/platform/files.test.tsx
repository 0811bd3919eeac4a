/*
 * Runs the same round of write, overwrite, read and remove through the page's own writer and
 * through the worker, then checks which picture names are refused.
 */
import { afterEach, expect, it } from 'vitest'
import { appFiles, cachedImagePath } from './files'

const handle = FileSystemFileHandle.prototype
const { createWritable } = handle
// Puts back the method that the second case deletes: its absence is what sends `write` to the
// worker.
afterEach(() => {
  handle.createWritable = createWritable
})

it.each([
  ['from the page', () => {}],
  ['through a worker, as on older iPhones', () => Reflect.deleteProperty(handle, 'createWritable')],
])('keeps files written %s', async (_, prepare) => {
  prepare()
  const path = 'some/folder/a.txt'
  await appFiles.write(path, new Blob(['a longer text']))
  // Shorter than the first text, so leftover bytes of that one would show.
  await appFiles.write(path, new Blob(['short']))
  expect(await (await appFiles.read(path))?.text()).toBe('short')
  await appFiles.remove(path)
  await appFiles.remove(path)
  expect(await appFiles.read(path)).toBeUndefined()
  expect(await appFiles.read('no/folder/a.txt')).toBeUndefined()
  // Errors keep their names, by which callers recognize a full disk.
  await expect(appFiles.write('some/folder', new Blob(['a']))).rejects.toMatchObject({ name: 'TypeMismatchError' })
})

it.each(['', '..', '../quovix.db', 'a/b', 'a\\b', 'a\0'])('refuses %j as the name of a picture', (name) => {
  expect(() => cachedImagePath(name)).toThrow()
})
