interface Agreed {
  negative_numbers?: string
  refinement_numbers?: string
}

/** The number of refined photos in the package, if too few unedited ones have arrived to choose that many. Else 0. */
export function dueInFull(unedited: number, { negative_numbers, refinement_numbers }: Agreed): number {
  const promised = Math.min(Number(refinement_numbers) || 0, Number(negative_numbers) || 0)
  return unedited < promised ? promised : 0
}

/**
 * How many refined photos have to arrive before the order may complete without the customer's confirmation: as many as the customer has
 * chosen, but no more than the package has. Customer and photographer agree on further ones between themselves. `unedited`: how many
 * photos there were to choose from.
 */
export const refinedDue = (chosen: number, unedited: number, agreed: Agreed): number =>
  dueInFull(unedited, agreed) || Math.min(chosen, Number(agreed.refinement_numbers) || 0)
