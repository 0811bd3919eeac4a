/*
 * Renders the menu for a form whose price was changed before the first render, which is why the
 * change counts as left over from an earlier visit. Discards it, then checks that the form has its
 * old values again.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { SeriesType } from '@/models/SeriesType'
import { EditSeriesMenu } from './EditSeriesMenu'
import { noImages, SeriesPublishForm } from './SeriesPublishForm'

it('marks unsaved changes of an earlier visit, and can discard them', async () => {
  const form = { title: '西湖', packages: [{ num: 1, basic_price: '1999' }] }
  const written = SeriesPublishForm.edit(form, noImages, () => {})
  written.change({ packages: [{ num: 1, basic_price: '1' }] })
  await render(<EditSeriesMenu written={written} type={SeriesType.Edit} onRefused={() => {}} />)
  const changed = page.getByRole('listitem').filter({ hasText: '已修改' })
  await expect.element(changed).toHaveTextContent('套餐设置')
  await page.getByRole('button', { name: '放弃修改' }).click()
  await page.getByRole('button', { name: '放弃', exact: true }).click()
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  expect(written.form.value).toMatchObject(form)
  // A change made after the discard is an ordinary one: the heading follows it, but no step is
  // marked.
  written.change({ title: '西湖晨雾' })
  await expect.element(page.getByRole('heading', { name: '西湖晨雾' })).toBeVisible()
  expect(changed.elements()).toEqual([])
})
