/*
 * Renders the whole screen in a browser, from an article whose body is a JSON string of blocks,
 * and checks which texts and pictures appear. `from` is left out, so this is the preview, without
 * the comment list.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { startTestPage } from '@/core/startTestPage'
import { ArticleItem } from '@/models/entries/ArticleItem'
import { ArticleDetailScreen } from './ArticleDetailScreen'

beforeEach(() => startTestPage())

const open = (blocks: unknown) =>
  render(
    <div style={{ position: 'absolute', inset: 0 }}>
      <ArticleDetailScreen model={ArticleItem.fromJson({ title: '准备什么', body: JSON.stringify(blocks) })} />
    </div>,
  )

it.each([
  ['once when they are short', '先想清楚想留下什么。', 1],
  ['again in full when the header cuts them', '先想清楚想留下什么。'.repeat(30), 2],
])('shows the first words %s', async (_, content, times) => {
  await open([{ content }])
  // Polled, because the second copy appears only after the header has measured its text and
  // reported the cut.
  await expect.poll(() => page.getByText(content, { exact: true }).elements()).toHaveLength(times)
})

it('leaves out values of a wrong type, and shows the rest', async () => {
  await open([
    null,
    7,
    { subtitle: 1 },
    { imgs: 'files/a.jpg' },
    { content: { a: 1 } },
    { imgs: [3, 'files/b.jpg'] },
    { content: '见面以后' },
  ])
  await expect.element(page.getByText('见面以后')).toBeInTheDocument()
  // Only the list in `imgs` gives a picture, and only for its one string.
  expect(page.getByRole('button', { name: /张照片$/ }).elements()).toHaveLength(1)
})
