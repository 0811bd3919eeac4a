/*
 * Measures the photo library and its picker: how many thumbnails are decoded twice, and how many
 * tiles the page holds during a long scroll. The first is counted from the letters to workers, the
 * second from the DOM.
 */
import { navigator } from '@/core/navigator'
import { pickImages } from '@/media/picker/pickImages'
import { photoLibrary } from '@/platform/media/photoLibrary'
import { fillDemoLibrary } from '../../showcase/fillDemoLibrary'

const frame = () => new Promise(requestAnimationFrame)

/** How many photos are decoded for thumbnails that the library has made before. */
export async function decodedAgain(): Promise<number> {
  const assets = await photoLibrary.assets('Recent', { limit: 5 })
  const showAll = () => Promise.all(assets.map((asset) => photoLibrary.thumbnail(asset)))
  let decoded = 0
  const { postMessage } = Worker.prototype
  // Sees the letters to every worker, but counts only questions with a `quality`, and passes all
  // of them on unchanged.
  Worker.prototype.postMessage = function (this: Worker, ...letter: Parameters<typeof postMessage>) {
    if ('quality' in (letter[0]?.question ?? {})) decoded++
    return postMessage.apply(this, letter)
  } as typeof postMessage
  await showAll()
  // The first pass must decode each photo once. Otherwise the difference below would mean nothing:
  // 5 photos with 5 decodings in both passes give 0.
  if (decoded !== assets.length) throw new Error('The decoding of photos was not noticed')
  await showAll()
  Worker.prototype.postMessage = postMessage
  return decoded - assets.length
}

/** The most pictures in the page while an album of 5,000 is flung from end to end. */
export async function shownTiles(): Promise<number> {
  fillDemoLibrary(5000)
  pickImages(9)
  const tiles = () => document.querySelectorAll('[aria-label^="预览 "]')
  while (tiles().length === 0) await frame()
  // Of the divs that scroll, the last in the document with content more than twice its height.
  const scroller = [...document.querySelectorAll('div')].findLast(
    (element) => element.scrollHeight > 2 * element.clientHeight && getComputedStyle(element).overflowY === 'auto',
  )
  if (!scroller) throw new Error('Nothing scrolls')
  let most = 0
  for (let step = 0; step <= 50; step++) {
    scroller.scrollTop = (scroller.scrollHeight * step) / 50
    // Two frames, so that tiles brought in by the scroll are in the page when they are counted.
    await frame()
    await frame()
    most = Math.max(most, tiles().length)
  }
  navigator.pop()
  return most
}
