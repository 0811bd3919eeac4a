/** One measured thing; `limit` is the most that it may be. */
export interface Figure {
  name: string
  value: number
  limit: number
  unit: string
}
