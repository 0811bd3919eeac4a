/** Turns px of the design into rem, for inline styles. In style sheets the build does that. */
export const rem = (size: number) => `${size / 16}rem`
