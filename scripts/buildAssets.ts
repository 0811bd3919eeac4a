import { existsSync, mkdirSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { copyFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { build } from 'vite'
import { AppImages } from '../src/ui/AppImages.ts'
import { addPinyin, pinyinScript } from './addPinyin.ts'
import { drawingOf } from './drawingOf.ts'
import { keepAwake } from './keepAwake.ts'
import { receiveTone, sendTone } from './tones.ts'

const output = 'public'
/** Files are made here, and moved when they are complete. A half one in its final place would count as up to date. */
const workshop = join('node_modules', `.assets-${process.pid}`)
/** Of most phones' displays, so pictures are sharp there. */
const pixelRatio = 3

interface Step {
  from: string
  /** Below the output folder. */
  to: string
  make: (from: string, to: string) => unknown
  /** A second source: when it changes, the file is made anew. */
  by?: string
}

const draw = (from: string, to: string) =>
  sharp(from, { density: 72 * pixelRatio })
    .png({ palette: true, force: false })
    .toFile(to)

const drawIcon = (size: number) => (from: string, to: string) =>
  sharp(from, { density: 72 * (size / 192) })
    .resize(size)
    .toFile(to)

/** Builds the service worker. It controls only pages below its own file, so it belongs at the root, under a name that never changes. */
async function buildWorker(from: string, to: string) {
  const { NODE_ENV } = process.env
  await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: {
      outDir: dirname(to),
      emptyOutDir: false,
      lib: { entry: from, formats: ['iife'], name: 'worker', fileName: () => basename(to) },
    },
  })
  // Vite declares the whole process to be production, and whatever it starts later: tests and `npm run dev` would get
  // the React of a finished app.
  if (NODE_ENV === undefined) delete process.env.NODE_ENV
  else process.env.NODE_ENV = NODE_ENV
}

const ownFile = fileURLToPath(import.meta.url)
const tones = fileURLToPath(new URL('tones.ts', import.meta.url))

const steps: Step[] = [
  ...Object.values(AppImages).map((path) => ({
    from: drawingOf(path),
    to: path,
    make: draw,
  })),
  { from: 'assets/data/china.json', to: 'assets/data/china.json', make: addPinyin, by: pinyinScript },
  { from: 'assets/data/divisions.json', to: 'assets/data/divisions.json', make: copyFile },
  { from: tones, to: 'assets/audio/receive.wav', make: (_, to) => writeFileSync(to, receiveTone()) },
  { from: tones, to: 'assets/audio/send.wav', make: (_, to) => writeFileSync(to, sendTone()) },
  { from: 'src/platform/appWorker.ts', to: 'appWorker.js', make: buildWorker },
  { from: 'assets/web/icon.svg', to: 'icon-192.png', make: drawIcon(192) },
  { from: 'assets/web/icon.svg', to: 'icon-512.png', make: drawIcon(512) },
  { from: 'assets/web/manifest.webmanifest', to: 'manifest.webmanifest', make: copyFile },
]

const isCurrent = (to: string, sources: string[]) =>
  existsSync(to) && sources.every((source) => statSync(to).mtimeMs >= statSync(source).mtimeMs)

/** Makes the pictures, sounds and data that the app is served with. What is newer than its source stays. */
export async function buildAssets() {
  const making = steps.map(async ({ from, to, make, by = from }) => {
    const file = join(output, to)
    if (isCurrent(file, [from, by, ownFile])) return
    const unfinished = join(workshop, to)
    for (const path of [file, unfinished]) mkdirSync(dirname(path), { recursive: true })
    await make(from, unfinished)
    renameSync(unfinished, file)
  })
  await keepAwake(Promise.all(making))
  rmSync(workshop, { recursive: true, force: true })
}
