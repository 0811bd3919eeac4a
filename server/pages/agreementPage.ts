import { readFileSync } from 'node:fs'
import { html, Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

/** Names of the agreements in URLs. */
export const agreements = ['agreement', 'privacy', 'camerist'] as const

const isHeading = (line: string) => /^[一二三四五六七八九十]+、/.test(line)

/** An agreement as a page without scripts: the first line of its text is the title, the second its dates. */
export function agreementPage(name: (typeof agreements)[number]): Markup {
  const file = new URL(`agreements/${name}.txt`, import.meta.url)
  const [title = '', dates = '', ...lines] = readFileSync(file, 'utf8').split('\n').filter(Boolean)
  const blocks = lines.map((line) => (isHeading(line) ? html`<h2>${line}</h2>` : html`<p>${line}</p>`))
  const text = new Markup(blocks.map((block) => block.text).join('\n'))
  return phonePage(title, style, html`<main><h1>${title}</h1><p class="dates">${dates}</p>${text}</main>`)
}

const style = `
main { padding: 30px 16px }
h1 { font-size: 20px; font-weight: 500; text-align: center }
h2 { margin: 28px 0 8px; font-size: 16px; font-weight: 500 }
p { margin-top: 8px; color: #605957; text-align: justify }
.dates { margin: 12px 0 24px; color: #9d9d9d; font-size: 13px; text-align: center }
`
