interface Agreed {
  negative_numbers?: string
  refinement_numbers?: string
}

/** The package's number of refined photos, where too few unedited ones came to choose so many from. Else 0. */
export function dueInFull(unedited: number, { negative_numbers, refinement_numbers }: Agreed): number {
  const promised = Math.min(Number(refinement_numbers) || 0, Number(negative_numbers) || 0)
  return unedited < promised ? promised : 0
}

/**
 * How many refined photos a customer has to get before the order may receive itself: those that he chose, at most as many as his package
 * holds. What he chose beyond it the two settle between them. `unedited`: how many photos he could choose from.
 */
export const refinedDue = (chosen: number, unedited: number, agreed: Agreed): number =>
  dueInFull(unedited, agreed) || Math.min(chosen, Number(agreed.refinement_numbers) || 0)
