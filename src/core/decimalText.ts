/** A number with at least one decimal, as other phones write it: 40.0, not 40. */
export const decimalText = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value))
