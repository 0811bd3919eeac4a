/**
 * How many refined photos a customer has to get before the order may receive itself: those that he chose, at most as many as his package
 * holds. What he chose beyond it the two settle between them.
 */
export const refinedDue = (chosen: number, inPackage: string | undefined) => Math.min(chosen, Number(inPackage) || 0)
