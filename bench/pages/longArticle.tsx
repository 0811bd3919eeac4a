import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { ArticleDraft, ArticleEditorItem, ArticleInputType } from '@/article/publish/ArticlePublishBloc'
import { ArticlePublishScreen } from '@/article/publish/ArticlePublishScreen'
import { DraftStore } from '@/storage/DraftStore'

const frame = () => new Promise(requestAnimationFrame)

const words = '夏天的太阳五点就起来了，桥上还没有人。'.repeat(10)

function makeArticle(length: number): ArticleDraft {
  const kindOf = (place: number) => (place === 0 ? ArticleInputType.title : 1 + (place % 2))
  const blocks = Array.from({ length }, (_, id) => ArticleEditorItem.of({ id, kind: kindOf(id), text: words }))
  return ArticleDraft.of({ blocks })
}

/** How many milliseconds a typed character takes in an article of this many blocks. */
export async function longArticle(length: number): Promise<number> {
  DraftStore.write('article', makeArticle(length))
  const place = document.createElement('div')
  place.style.cssText = 'position: absolute; inset: 0'
  document.body.append(place)
  const root = createRoot(place)
  flushSync(() => root.render(<ArticlePublishScreen />))
  while (!place.querySelector('textarea')) await frame()
  const field = place.querySelector('textarea')
  field?.focus()

  const times: number[] = []
  for (let round = 0; round < 60; round++) {
    const start = performance.now()
    document.execCommand('insertText', false, '字')
    flushSync(() => {})
    // React has drawn it. Reading a size forces the layout, too.
    if (place.offsetHeight === 0) throw new Error('The article has gone')
    times.push(performance.now() - start)
    await frame()
  }
  if (!field?.value.includes('字'.repeat(60))) throw new Error('Nothing was typed')
  root.unmount()
  place.remove()
  // The least of them: a busy machine makes the others longer.
  return Math.min(...times)
}
