import { fenOf } from '@/agreed/prices'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'

/** What a customer has chosen, against what his package holds. */
export class PhotoSelectionCounter {
  readonly refinementCount: number
  /** 12/80: where there are fewer than the package promises. */
  readonly uneditedText: string
  /** Beyond the package. */
  readonly extraCount: number
  /** In yuan. */
  readonly extraFee: string

  constructor(
    { refinement_numbers, negative_numbers, extra_refinement_per_price }: OrderDetail,
    readonly selectedCount: number,
    uneditedCount: number,
  ) {
    const promised = Number(negative_numbers) || 0
    this.uneditedText = uneditedCount < promised ? `${uneditedCount}/${promised}` : String(uneditedCount)
    this.refinementCount = Number(refinement_numbers) || 0
    this.extraCount = Math.max(0, selectedCount - this.refinementCount)
    const fen = this.extraCount * (fenOf(extra_refinement_per_price ?? '') ?? 0)
    this.extraFee = moneyText(String(fen / 100))
  }

  /** What the photos beyond the package cost; empty without any. The app takes no money for them: both sides settle it. */
  extraText(partner: '摄影师' | '客户' = '摄影师'): string {
    if (this.extraCount === 0) return ''
    const settling = Number(this.extraFee) > 0 ? `，请与${partner}直接结算` : ''
    return `加片${this.extraCount}张 费用${this.extraFee}元${settling}`
  }
}
