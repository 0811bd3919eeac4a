/** A size of the design for a computed style. Style sheets write px. */
export const rem = (size: number) => `${size / 16}rem`
