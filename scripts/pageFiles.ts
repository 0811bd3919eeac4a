import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin, Rolldown } from 'vite'
import { AppImages } from '../src/ui/AppImages.ts'
import { drawingOf } from './drawingOf.ts'

/*
 * Code splitting: each page is a file of its own, with its styles and icons, and there is no list of pages to maintain.
 *
 * On a phone's network latency counts more than size: twenty small files arrive later than one large file. So each page has a file for what
 * it alone needs, and what several pages need is in one of four files, which are loaded before the page is opened. The staff's pages are
 * one file, and so are the steps of a new series.
 */
export const groups: Rolldown.CodeSplittingGroup[] = [
  // What index.html loads: the app with its login page.
  { name: 'start', tags: ['$initial'], priority: 4 },
  // The main page with all that it imports, also for others.
  { name: 'main', test: /\/src\/app\/MainTabPage\.tsx$/, priority: 3 },
  // Fetched together with the first feed, so it has to be small.
  { name: 'chats', test: /\/src\/(im\/|app\/openNotification)/, priority: 2 },
  // Comes with the uploads, when the first feed has arrived.
  { name: 'shared', test: /^(?!.*\/src\/admin\/)/, minShareCount: 2, priority: 1 },
  // All tools of the staff: other users never load them.
  { name: 'staff', test: /\/src\/admin\//, priority: 0 },
  // The editor of a new series: its first step loads all of them, so that the photographer can go on offline.
  { name: 'series-steps', test: /\/src\/publish\/steps\//, priority: 0 },
]

/** Puts the styles of a page into its script. Only those of the start are needed before any script has come. */
export function stylesInPages(): Plugin {
  return {
    name: 'styles-in-pages',
    enforce: 'post',
    generateBundle(_, bundle) {
      // Pages whose styles are alike share a file.
      const done = new Set<string>()
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== 'chunk' || chunk.isEntry) continue
        const names = chunk.viteMetadata?.importedCss ?? new Set<string>()
        for (const name of names) {
          const sheet = bundle[name]
          if (sheet?.type !== 'asset') throw new Error(`The styles of ${chunk.fileName} are missing: ${name}`)
          const text = JSON.stringify(String(sheet.source))
          chunk.code = `document.head.append(Object.assign(document.createElement('style'),{textContent:${text}}));${chunk.code}`
          done.add(name)
        }
        names.clear()
      }
      for (const name of done) delete bundle[name]
    },
  }
}

/** In bytes. Up to this size, it costs less to inline a drawing than to request it. */
const largestIcon = 4096

/** Inlines small drawings as data URLs into the pages that show them. */
export function iconsInPages(): Plugin {
  return {
    name: 'icons-in-pages',
    transform: {
      filter: { id: /\.tsx?$/, code: /\bAppImages\.\w/ },
      handler(code) {
        // After a slash it is the file name of an import.
        return code.replace(/(?<!\/)\bAppImages\.(\w+)/g, (_, name: keyof typeof AppImages) => {
          const drawing = drawingOf(AppImages[name])
          this.addWatchFile(resolve(drawing))
          const text = readFileSync(drawing, 'utf8').replace(/\s+/g, ' ')
          const isIcon = text.length <= largestIcon
          return JSON.stringify(isIcon ? `data:image/svg+xml,${encodeURIComponent(text)}` : AppImages[name])
        })
      },
    },
  }
}
