/*
 * How values are written in replies: nearly everything goes out as text.
 */

export const flag = (on: boolean) => (on ? '1' : '0')

/** Two decimals at most, and none without need: `4.9`, `5`. */
export const rounded = (value: number) => Math.round(value * 100) / 100

export const average = (values: readonly number[]) =>
  values.length === 0 ? undefined : rounded(values.reduce((sum, value) => sum + value, 0) / values.length)
