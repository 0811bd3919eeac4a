import { readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'

/** Compressed JavaScript that a phone loads before the first screen, and for its chats soon after. */
const limits = { first: 200 * 1024, chats: 70 * 1024 }

/** The chats with the words that nobody may write. */
const chatFiles = ['src/im/chatSession.ts', 'src/wordfilter/wordTries.ts']

/** What a phone fetches when somebody needs it: picker, camera, scanner, viewers, uploads and the encoder of voices. */
const laterFiles = [
  'src/media/picker/PhotoPickerPage.tsx',
  'src/media/capture/CameraPage.tsx',
  'src/app/BarcodeReaderPage.tsx',
  'src/media/browser/PhotoBrowserPage.tsx',
  'src/media/browser/PicturePreviewPage.tsx',
  'src/media/upload/startUploads.ts',
  'node_modules/@ffmpeg/ffmpeg/dist/esm/index.js',
]

interface ManifestEntry {
  file: string
  isEntry?: boolean
  imports?: string[]
}

type Manifest = Record<string, ManifestEntry>

const readManifest = (output: string): Manifest => JSON.parse(readFileSync(join(output, '.vite/manifest.json'), 'utf8'))

/** The scripts of some sources, with all that they import. */
function scriptsOf(manifest: Manifest, sources: readonly (string | undefined)[]): Set<string> {
  const files = new Set<string>()
  const follow = (key: string | undefined) => {
    const chunk = key === undefined ? undefined : manifest[key]
    if (!chunk) throw new Error(`The build has no file for ${key}`)
    if (files.has(chunk.file)) return
    files.add(chunk.file)
    chunk.imports?.forEach(follow)
  }
  sources.forEach(follow)
  return files
}

const sizeOf = (output: string, files: Iterable<string>) =>
  [...files].reduce((sum, file) => sum + statSync(join(output, `${file}.br`)).size, 0)

/** What index.html needs before anything shows. */
const firstScripts = (manifest: Manifest) =>
  scriptsOf(manifest, [Object.keys(manifest).find((key) => manifest[key]?.isEntry)])

function check(what: string, size: number, limit: number) {
  console.log(`${what}: ${Math.round(size / 1024)} KB compressed`)
  if (size > limit) throw new Error(`That is over the limit of ${limit / 1024} KB: load something later.`)
}

export function checkFirstLoad(output: string) {
  const manifest = readManifest(output)
  const first = firstScripts(manifest)
  check('JavaScript before the first screen', sizeOf(output, first), limits.first)
  for (const source of laterFiles) {
    const { file } = manifest[source] ?? {}
    if (!file || first.has(file)) throw new Error(`${source} is loaded before the first screen.`)
  }
  const chats = [...scriptsOf(manifest, chatFiles)].filter((file) => !first.has(file))
  // Else they have slipped into the first screen.
  if (chats.length < chatFiles.length) throw new Error('The chats are loaded before the first screen.')
  check('JavaScript for the chats', sizeOf(output, chats), limits.chats)
}
