/*
 * Measures lists, pictures and editors by running functions inside the open app and turning their
 * results into figures. `inApp` imports a module by its path in the page, calls one of its exports
 * and brings the result back, so arguments and results must survive the passage between the two
 * processes. The browser keeps one instance of a module per address, so later calls to a file find
 * the state that earlier ones left, until the page is loaded anew.
 */
import type { Page } from 'playwright'
import type { Figure } from './Figure.ts'
import { withPages } from './withPages.ts'

/** Runs a function of `bench/pages/` inside the running app. */
export const inApp = <T>(page: Page, file: string, name: string, argument?: unknown): Promise<T> =>
  page.evaluate(
    async ([path, called, given]) => (await import(/* @vite-ignore */ path as string))[called as string](given),
    [`/bench/pages/${file}`, name, argument],
  )

/** What views cost, measured in the app itself. */
export function benchViews(): Promise<Figure[]> {
  // Needs the server of the sources: `inApp` asks for files under `/bench/pages/` by their source
  // names.
  return withPages(async (address, browser) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true })
    await page.goto(address)
    // The button shows that the app has started. Before that, a measurement would compete with the
    // start for the processor.
    await page.getByRole('button', { name: '随便逛逛' }).waitFor()
    const redrawn = await inApp<number>(page, 'stackOfPages.ts', 'redrawnPages')
    const pictures = await inApp<{ downloads: number; waits: number }>(page, 'knownPictures.ts', 'pictureRequests')
    // The same function with 50 rows and then with 1,000. Only the ratio is judged, so the speed
    // of the machine largely cancels out: 4 ms against 5 ms gives 1.25, below the limit of 1.5.
    const short = await inApp<{ milliseconds: number }>(page, 'longList.tsx', 'longList', 50)
    const long = await inApp<{ rows: number; milliseconds: number }>(page, 'longList.tsx', 'longList', 1000)
    const feed = await inApp<{ cards: number; drawnByLike: number }>(page, 'longFeed.tsx', 'longFeed')
    const comments = await inApp<{ floors: number; drawnByLike: number }>(page, 'manyComments.tsx', 'manyComments')
    const choice = await inApp<{ tiles: number; drawnByMark: number }>(page, 'photoChoice.tsx', 'photoChoice')
    const letter = (blocks: number) => inApp<number>(page, 'longArticle.tsx', 'longArticle', blocks)
    // The awaits run one after another, so the sizes alternate and a slow spell is less likely to
    // hit one size alone. The faster of each pair counts: 3 and 2 ms for 5 blocks, with 4 and 2.5
    // ms for 100, give 2.5 / 2 = 1.25.
    const letters = [await letter(5), await letter(100), await letter(5), await letter(100)] as const
    return [
      { name: 'Pages drawn anew when one opens over ten', value: redrawn, limit: 0, unit: 'pages' },
      { name: 'Downloads of a picture for twenty views', value: pictures.downloads, limit: 1, unit: 'requests' },
      { name: 'A picture seen before', value: pictures.waits, limit: 0, unit: 'waits' },
      { name: 'Feed of 500 entries, flung', value: feed.cards, limit: 15, unit: 'cards in the page' },
      { name: 'Cards drawn anew by a like', value: feed.drawnByLike, limit: 1, unit: '' },
      { name: '1,000 comments, flung', value: comments.floors, limit: 25, unit: 'floors in the page' },
      { name: 'Comments drawn anew by a like', value: comments.drawnByLike, limit: 1, unit: '' },
      { name: '1,000 photos to choose from, flung', value: choice.tiles, limit: 70, unit: 'tiles in the page' },
      { name: 'Photos drawn anew by a mark', value: choice.drawnByMark, limit: 1, unit: '' },
      { name: 'List of 1,000 rows, flung', value: long.rows, limit: 40, unit: 'rows in the page' },
      {
        name: 'A new state with 1,000 rows, against 50',
        value: long.milliseconds / short.milliseconds,
        limit: 1.5,
        unit: '×',
      },
      {
        name: 'A letter in an article of 100 blocks, against 5',
        value: Math.min(letters[1], letters[3]) / Math.min(letters[0], letters[2]),
        limit: 1.5,
        unit: '×',
      },
    ]
  })
}
