/*
 * Renders the package card in a browser and checks both ways of keeping the choice: inside the
 * component, and in a parent that passes `chosen`. One card is clicked and then rerendered, so
 * state left by the click carries over into the later steps.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { SeriesPackageCard } from './SeriesPackageCard'

it('shows the first package or the given one, and reports each choice', async () => {
  const packages = [
    { num: 1, package_title: '轻写真', basic_price: '599', shoot_hour: '2', shoot_day: '' },
    { num: 2, package_title: '四季漫游', basic_price: '1299', shoot_hour: '', shoot_day: '1' },
  ]
  const onPackageChosen = vi.fn()
  const screen = await render(<SeriesPackageCard packages={packages} onPackageChosen={onPackageChosen} />)
  await expect.element(screen.getByText('轻写真')).toBeVisible()
  await screen.getByRole('button', { name: '1299' }).click()
  expect(onPackageChosen).toHaveBeenCalledExactlyOnceWith(packages[1])
  await expect.element(screen.getByText('四季漫游')).toBeVisible()
  // The click has left the inner index at 1, so seeing the first package proves that `chosen`
  // outranks it.
  await screen.rerender(<SeriesPackageCard packages={packages} chosen={packages[0]} />)
  await expect.element(screen.getByText('轻写真')).toBeVisible()
  await screen.rerender(<SeriesPackageCard packages={packages} chosen={packages[1]} />)
  await expect.element(screen.getByText('四季漫游')).toBeVisible()
  // This package has an empty `shoot_hour`, so the duration falls back to `shoot_day`.
  await expect.element(screen.getByText('1天')).toBeVisible()
})
