interface Agreed {
  negative_numbers?: string
  refinement_numbers?: string
}

/**
 * How many refined photos a customer has to get before the order may receive itself: those that he chose, at most as many as his package
 * holds. What he chose beyond it the two settle between them. `unedited`: how many photos he could choose from. With fewer than the package
 * has refined ones, all of these are due.
 */
export function refinedDue(chosen: number, unedited: number, { negative_numbers, refinement_numbers }: Agreed): number {
  const inPackage = Number(refinement_numbers) || 0
  const promised = Math.min(inPackage, Number(negative_numbers) || 0)
  return unedited < promised ? promised : Math.min(chosen, inPackage)
}
