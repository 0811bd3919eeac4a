import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { type ListPage, PagedListBloc } from '@/core/bloc/PagedListBloc'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'

interface Row {
  id: number
}

const frame = () => new Promise(requestAnimationFrame)

/** A list of this many rows, flung from end to end, and how long a new state takes. */
export async function longList(length: number): Promise<{ rows: number; milliseconds: number }> {
  const page = async (): Promise<ListPage<Row>> => {
    const entries = Array.from({ length }, (_, id) => ({ id }))
    return { entries, hasMore: length > 0 }
  }
  const bloc = new PagedListBloc<Row>({ fetchPage: page }, '/rows/', { idOf: (row) => row.id })
  const place = document.createElement('div')
  place.style.cssText = 'position: absolute; inset: 0'
  document.body.append(place)
  const root = createRoot(place)
  flushSync(() =>
    root.render(
      <RefreshListPage bloc={bloc} buildItem={(row: Row) => <article style={{ height: 60 }}>{row.id}</article>} />,
    ),
  )
  while (!place.querySelector('article')) await frame()

  const scroller = [...place.querySelectorAll('div')].find((div) => getComputedStyle(div).overflowY === 'auto')
  let rows = 0
  for (let step = 0; scroller && step < 20; step++) {
    scroller.scrollTop = (scroller.scrollHeight * step) / 20
    await frame()
    rows = Math.max(rows, place.querySelectorAll('article').length)
  }

  const times: number[] = []
  for (let round = 0; round < 15; round++) {
    const start = performance.now()
    flushSync(() => bloc.change((entries) => entries))
    // React has drawn it. Reading a size forces the layout, too.
    if (place.offsetHeight === 0) throw new Error('The list has gone')
    times.push(performance.now() - start)
    await frame()
  }
  root.unmount()
  place.remove()
  // The least of them: a busy machine makes the others longer.
  return { rows, milliseconds: Math.min(...times) }
}
