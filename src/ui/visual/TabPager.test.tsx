import { type RefObject, useRef, useState } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { sendTouch } from '@/ui/sendTouch'
import { CollapsingTabs, scrollToStart } from './CollapsingTabs'
import { ListLayout } from './ListLayout'
import { RoundUnderlineTabIndicator } from './RoundUnderlineTabIndicator'
import { useTabs } from './TabController'
import { TabPager } from './TabPager'

const titles = ['推荐', '关注', '周边']
const load = vi.fn()

function Feed({ title }: { title: string }) {
  useState(() => load(title))
  return (
    <>
      <div data-strip={title} style={{ width: 200, overflow: 'auto' }}>
        <div style={{ width: 400, height: 50 }} />
      </div>
      <div data-feed={title} style={{ height: 3000 }} />
    </>
  )
}

/** Each page scrolls by itself. */
function Pages({ start }: { start?: number }) {
  const tabs = useTabs(start)
  return (
    <>
      <RoundUnderlineTabIndicator tabs={tabs} titles={titles} />
      <div style={{ height: 600 }}>
        <TabPager tabs={tabs}>
          {titles.map((title) => (
            <div key={title} data-scroller={title} style={{ height: '100%', overflow: 'auto' }}>
              <Feed title={title} />
            </div>
          ))}
        </TabPager>
      </div>
    </>
  )
}

const draw = vi.fn()

/** Rows come later than the page, as from a server. */
let showRows = (_rows: number[]) => {}

function LongList({ scroller }: { scroller: RefObject<HTMLElement | null> }) {
  const [rows, setRows] = useState<number[]>([])
  showRows = setRows
  if (rows.length === 0) return null
  const buildItem = (row: number) => {
    draw(row)
    return <div style={{ height: 300 }}>第{row}行</div>
  }
  return <ListLayout items={rows} scroller={scroller} buildItem={buildItem} />
}

/** The pages share one scroller, below a header. */
function Profile({ isLong = false }: { isLong?: boolean }) {
  const tabs = useTabs()
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <div style={{ height: 600 }}>
      <CollapsingTabs
        tabs={tabs}
        scroller={scroller}
        header={<div style={{ height: 200 }} />}
        row={<RoundUnderlineTabIndicator tabs={tabs} titles={titles} />}
      >
        {titles.map((title) => (
          <div key={title}>
            {isLong && title === '推荐' ? <LongList scroller={scroller} /> : <Feed title={title} />}
          </div>
        ))}
      </CollapsingTabs>
    </div>
  )
}

const find = (selector: string) => document.querySelector(selector) as HTMLElement

/** A slow swipe: the finger rests before it is lifted, so only the distance counts. */
async function swipe(target: Element, start: number, end: number) {
  sendTouch(target, 'touchstart', { x: start })
  for (const part of [0.1, 0.5, 1]) sendTouch(target, 'touchmove', { x: start + (end - start) * part })
  await new Promise(requestAnimationFrame)
  sendTouch(target, 'touchmove', { x: end })
  sendTouch(target, 'touchend', { x: end })
}

beforeEach(() => load.mockClear())

it('mounts a page at its first visit, and keeps it with its scroll position', async () => {
  const screen = await render(<Pages />)
  find('[data-scroller=推荐]').scrollTop = 900
  await screen.getByRole('tab', { name: '周边' }).click()
  await expect.element(screen.getByRole('tab', { name: '周边' })).toHaveAttribute('aria-selected', 'true')
  await screen.getByRole('tab', { name: '推荐' }).click()
  await expect.poll(() => find('[data-scroller=推荐]').checkVisibility({ visibilityProperty: true })).toBe(true)
  expect(find('[data-scroller=推荐]').scrollTop).toBe(900)
  expect(load.mock.calls).toEqual([['推荐'], ['周边']])
})

it.each([
  { event: 'most of the way', start: 350, end: 100, chosen: '周边' },
  { event: 'less than half', start: 350, end: 200, chosen: '关注' },
  { event: 'back', start: 100, end: 350, chosen: '推荐' },
  { event: 'from the left edge, which closes the page', start: 5, end: 350, chosen: '关注' },
  { event: 'in a strip that scrolls itself', start: 180, end: 5, inside: '[data-strip=关注]', chosen: '关注' },
])('follows a swipe: $event', async ({ start, end, chosen, inside = '[data-feed=关注]' }) => {
  const screen = await render(<Pages start={1} />)
  await swipe(find(inside), start, end)
  await expect.element(screen.getByRole('tab', { name: chosen })).toHaveAttribute('aria-selected', 'true')
})

it('keeps the scroll position of each page below a common header', async () => {
  const screen = await render(<Profile />)
  const scroller = find('[data-feed=推荐]').closest('section')?.parentElement as HTMLElement
  const scroll = async (top: number) => {
    scroller.scrollTop = top
    await new Promise(requestAnimationFrame)
  }
  const choose = (name: string) => screen.getByRole('tab', { name }).click()

  await scroll(50)
  await choose('关注')
  await expect.poll(() => scroller.scrollTop).toBe(50)
  await scroll(900)
  await choose('推荐')
  await expect.poll(() => scroller.scrollTop).toBe(200)
  await choose('关注')
  await expect.poll(() => scroller.scrollTop).toBe(900)
  scrollToStart(scroller)
  expect(scroller.scrollTop).toBe(200)
})

it('draws only rows near the old position when a long list comes back: others would make it jump', async () => {
  const screen = await render(<Profile isLong />)
  const choose = (name: string) => screen.getByRole('tab', { name }).click()
  const [top, seen] = [screen.getByText('第0行'), screen.getByText('第15行')]
  showRows([...Array(40).keys()])
  await expect.element(top).toBeVisible()
  const scroller = top.element().closest('section')?.parentElement as HTMLElement
  scroller.scrollTop = 5000
  await expect.element(seen).toBeVisible()
  await choose('关注')
  await expect.element(seen).not.toBeVisible()
  await choose('推荐')
  await expect.element(seen).toBeVisible()
  expect(Math.max(...draw.mock.calls.flat())).toBeLessThan(25)
})
