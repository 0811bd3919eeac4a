/** The colours of theme.css, for a style: `color={colors.main}`. */
export const colors = {
  main: 'var(--color-main)',
  mainDeep: 'var(--color-main-deep)',
  mainSoft: 'var(--color-main-soft)',
  mainMist: 'var(--color-main-mist)',
  dark: 'var(--color-dark)',
  text: 'var(--color-text)',
  earth: 'var(--color-earth)',
  secondary: 'var(--color-secondary)',
  tertiary: 'var(--color-tertiary)',
  faint: 'var(--color-faint)',
  pale: 'var(--color-pale)',
  page: 'var(--color-page)',
  white: 'var(--color-white)',
  black: 'var(--color-black)',
  box: 'var(--color-box)',
  line: 'var(--color-line)',
  lineWarm: 'var(--color-line-warm)',
  scrim: 'var(--color-scrim)',
  night: 'var(--color-night)',
  poster: 'var(--color-poster)',
  amber: 'var(--color-amber)',
  gold: 'var(--color-gold)',
  goldDeep: 'var(--color-gold-deep)',
  orange: 'var(--color-orange)',
  ember: 'var(--color-ember)',
  green: 'var(--color-green)',
  blue: 'var(--color-blue)',
  coral: 'var(--color-coral)',
  pink: 'var(--color-pink)',
  red: 'var(--color-red)',
} as const

export type AppColor = (typeof colors)[keyof typeof colors]

/** The colour itself: a canvas cannot read custom properties. */
export const canvasColor = (color: AppColor) =>
  getComputedStyle(document.documentElement).getPropertyValue(color.slice('var('.length, -1)).trim()

/** A colour from its number 0xRRGGBB, for styles and canvas alike. Higher bits do not count. */
export function colorFromRgb(rgb: number, opacity = 1): string {
  const alpha = Math.trunc(Math.min(Math.max(opacity, 0), 1) * 255)
  const hex = (value: number, digits: number) => value.toString(16).padStart(digits, '0')
  return `#${hex(rgb & 0xffffff, 6)}${hex(alpha, 2)}`
}
