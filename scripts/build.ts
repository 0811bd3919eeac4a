import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { basename, join, relative } from 'node:path'
import { pathToFileURL } from 'node:url'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import { type Rolldown, build as viteBuild } from 'vite'
import { buildAssets } from './buildAssets.ts'
import { checkFirstLoad } from './firstLoad.ts'
import { keepAwake } from './keepAwake.ts'
import { keepLastBundle } from './keepLastBundle.ts'
import { groups, stylesInPages } from './pageFiles.ts'

const output = 'dist'
const stampFile = join(output, '.built-from')
const sources = ['src', 'assets', 'scripts', 'index.html', 'vite.config.ts', 'package-lock.json']

const filesOf = (path: string): string[] =>
  path.includes('.')
    ? [path]
    : readdirSync(path, { recursive: true, withFileTypes: true })
        .filter((entry) => entry.isFile())
        .map((entry) => join(entry.parentPath, entry.name))

/** A hash of all sources and settings: while it stays the same, the app is not built again. */
function fingerprint(): string {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'))
  const hash = createHash('sha256').update(JSON.stringify(settings.sort()))
  for (const file of sources.flatMap(filesOf).sort()) hash.update(file).update(readFileSync(file))
  return hash.digest('hex')
}

/**
 * Compresses a text file once, so that the server only has to send it. The highest quality saves the last tenth, but takes too long for
 * large files.
 */
async function compress(file: string) {
  const text = readFileSync(file)
  const params = { [constants.BROTLI_PARAM_QUALITY]: text.length < 1_000_000 ? 11 : 9 }
  writeFileSync(`${file}.br`, await promisify(brotliCompress)(text, { params }))
}

async function buildBundle() {
  const result = await viteBuild({
    logLevel: 'warn',
    plugins: [stylesInPages()],
    build: { emptyOutDir: false, rolldownOptions: { output: { codeSplitting: { groups } } } },
  })
  return [result].flat().flatMap((built) => ('output' in built ? built.output : []))
}

/** The board (`/showcase/`) imports the app's views, but no file of the board may get into the app. */
function refuseBoard(scripts: Rolldown.OutputChunk[]) {
  const modules = scripts.flatMap((script) => script.moduleIds)
  const stray = modules.find((module) => relative('.', module).startsWith('showcase'))
  if (stray) throw new Error(`The app imports a file of the board: ${stray}`)
}

/** Builds the app into `dist`, unless it is there already. */
export async function build() {
  const wanted = fingerprint()
  if (existsSync(stampFile) && readFileSync(stampFile, 'utf8') === wanted) return
  await buildAssets()
  // Remove the stamp first: a build that breaks off must not count as complete.
  rmSync(stampFile, { force: true })
  const files = await keepAwake(buildBundle())
  const scripts = files.filter((file) => file.type === 'chunk')
  refuseBoard(scripts)
  const texts = filesOf(output).filter((file) => /\.(js|css|html|json|wasm|webmanifest)$/.test(file))
  await Promise.all(texts.map(compress))
  checkFirstLoad(output, scripts)
  keepLastBundle(
    join(output, 'bundle'),
    files.map(({ fileName }) => basename(fileName)),
  )
  writeFileSync(stampFile, wanted)
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await build()
