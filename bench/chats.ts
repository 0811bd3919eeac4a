import type { Figure } from './Figure.ts'
import { inApp } from './views.ts'
import { withPages } from './withPages.ts'

/** What the chats take on the screen, measured in the app itself. */
export function benchChats(): Promise<Figure[]> {
  return withPages(async (address, browser) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true })
    await page.goto(address)
    await page.getByRole('button', { name: '随便逛逛' }).waitFor()
    const measure = <T>(name: string, argument?: unknown) => inApp<T>(page, 'chats.tsx', name, argument)

    const [few = 0, many = 0] = await measure<number[]>('openingTimes', [100, 100_000])
    const backwards = await measure<{ rows: number; jumps: number; read: number }>('readBackwards', 2000)
    if (backwards.read < 1950) throw new Error(`Only ${backwards.read} messages were read`)
    return [
      { name: 'Opening a chat: 100,000 messages against 100', value: many / few, limit: 1.5, unit: '×' },
      { name: '2,000 messages read backwards', value: backwards.rows, limit: 25, unit: 'rows in the page' },
      { name: 'Rows that jump when older pages come', value: backwards.jumps, limit: 0, unit: '' },
      { name: 'A group of 500', value: await measure<number>('facesOf', 500), limit: 15, unit: 'faces in the page' },
      {
        name: 'Messages drawn anew by a letter and by the state of another',
        value: await measure<number>('redrawnMessages'),
        limit: 0,
        unit: '',
      },
    ]
  })
}
