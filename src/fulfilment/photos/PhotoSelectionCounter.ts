import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'

/** What a customer has chosen, against what his package holds. */
export class PhotoSelectionCounter {
  readonly refinementCount: number
  /** Beyond the package. */
  readonly extraCount: number
  /** In yuan. */
  readonly extraFee: string

  constructor(
    { refinement_numbers, extra_refinement_per_price }: OrderDetail,
    readonly selectedCount: number,
    /** There may be more than the package promises. */
    readonly uneditedCount: number,
  ) {
    this.refinementCount = Number(refinement_numbers) || 0
    this.extraCount = Math.max(0, selectedCount - this.refinementCount)
    const fen = this.extraCount * Math.round(Number(extra_refinement_per_price ?? 0) * 100 || 0)
    this.extraFee = moneyText(String(fen / 100))
  }
}
