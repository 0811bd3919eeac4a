import { expect, it } from 'vitest'
import { refinedDue } from './refinedDue'

it.each([
  { chosen: 6, unedited: 60, inPackage: '9', due: 6 },
  { chosen: 12, unedited: 60, inPackage: '9', due: 9 },
  // Else a photographer who sends a single photo to choose from would get the whole price.
  { chosen: 1, unedited: 1, inPackage: '9', due: 9 },
  { chosen: 0, unedited: 0, inPackage: '0', due: 0 },
])('$due are due where $chosen of $unedited were chosen and $inPackage are in the package', (row) => {
  const agreed = { negative_numbers: '60', refinement_numbers: row.inPackage }
  expect(refinedDue(row.chosen, row.unedited, agreed)).toBe(row.due)
})
