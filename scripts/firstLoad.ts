import { statSync } from 'node:fs'
import { join, resolve } from 'node:path'
import type { Rolldown } from 'vite'

type Script = Rolldown.OutputChunk

/** What a phone fetches by itself, in this order, and how many KB of compressed scripts it may have by then. */
const loads = [
  { name: 'the login page', sources: ['src/app/main.tsx'], limit: 110 },
  { name: 'the main page with its first tab', sources: ['src/app/MainTabPage.tsx'], limit: 170 },
  { name: 'the chats', sources: ['src/im/chatSession.ts', 'src/wordfilter/wordTries.ts'], limit: 200 },
  { name: 'uploads, and what pages share', sources: ['src/media/upload/startUploads.ts'], limit: 310 },
]

/**
 * What a phone fetches only when the user needs it: the other tabs, picker, camera, scanner, viewers, map, booking, paying, orders, chats,
 * sharing, the staff's tools and the encoder of voices.
 */
const laterSources = [
  'src/home/circles/ExploreCirclesPage.tsx',
  'src/media/picker/PhotoPickerPage.tsx',
  'src/media/capture/CameraPage.tsx',
  'src/app/BarcodeReaderPage.tsx',
  'src/media/browser/PhotoBrowserPage.tsx',
  'src/media/browser/PicturePreviewPage.tsx',
  'src/platform/map/MapViewController.ts',
  'src/orders/BookingTimePage.tsx',
  'src/orders/CustomerPlanTab.tsx',
  'src/camerist/CameristOrderTab.tsx',
  'src/pay/OrderPaymentDetailPage.tsx',
  'src/pay/MyAccountPage.tsx',
  'src/fulfilment/order/CustomerPlanDetailPage.tsx',
  'src/fulfilment/photos/CustomerSelectPhotoPage.tsx',
  'src/fulfilment/photos/GatherRefinePage.tsx',
  'src/chat/contacts/ShareToChatPage.tsx',
  'src/chat/notices/MessageCenterScreen.tsx',
  'src/chat/conversation/ChatPage.tsx',
  'src/article/detail/WorkStoryDetailPage.tsx',
  'src/article/detail/ArticleDetailScreen.tsx',
  'src/article/comments/CommentDetailPage.tsx',
  'src/camerist/CameramanAddPhotoPage.tsx',
  'src/camerist/CertificationStatusPage.tsx',
  'src/camerist/CameramanAlbumPage.tsx',
  'src/user/home/UserHomePage.tsx',
  'src/publish/EditSeriesPage.tsx',
  'src/publish/steps/PublishSeriesPage.tsx',
  'src/publish/PublishWorksPage.tsx',
  'src/share/ShareSheet.tsx',
  'src/share/PosterRenderer.ts',
  'src/admin/AdminToolsPage.tsx',
  'src/admin/AdminReviewList.tsx',
  'node_modules/qrcode/lib/browser.js',
  'node_modules/@ffmpeg/ffmpeg/dist/esm/index.js',
]

/** Refuses a build that makes a phone load too much before the user needs it. */
export function checkFirstLoad(output: string, scripts: readonly Script[]) {
  const scriptOf = (source: string) => {
    const script = scripts.find(({ moduleIds }) => moduleIds.includes(resolve(source)))
    if (!script) throw new Error(`The build has no file with ${source}`)
    return script
  }
  const loaded = new Set<Script>()
  const load = (script: Script | undefined): number => {
    if (!script || loaded.has(script)) return 0
    loaded.add(script)
    const imported = script.imports.map((name) => load(scripts.find(({ fileName }) => fileName === name)))
    return imported.reduce((sum, size) => sum + size, statSync(join(output, `${script.fileName}.br`)).size)
  }

  let total = 0
  for (const { name, sources, limit } of loads) {
    const size = sources.reduce((sum, source) => sum + load(scriptOf(source)), 0) / 1024
    total += size
    console.log(`Scripts for ${name}: ${Math.round(size)} KB compressed, ${Math.round(total)} KB in all`)
    if (total > limit) throw new Error(`That is over the limit of ${limit} KB: load something later, by import().`)
  }
  const early = laterSources.find((source) => loaded.has(scriptOf(source)))
  if (early) throw new Error(`${early} is loaded before the user needs it: load it later, by import().`)

  const known = new Set([...loaded].map(({ fileName }) => fileName))
  /** The file is loaded already: it is the only one that opens the page. */
  const isThere = (name: string, page: Script) =>
    scripts.every((opener) => !opener.dynamicImports.includes(page.fileName) || opener.fileName === name)
  const scattered = scripts.find(
    (script) => script.isDynamicEntry && script.imports.some((name) => !known.has(name) && !isThere(name, script)),
  )
  if (scattered) throw new Error(`Opening ${scattered.name} takes more than one file: see scripts/pageFiles.ts.`)
}
