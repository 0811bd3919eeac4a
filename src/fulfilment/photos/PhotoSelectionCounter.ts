import { fenOf } from '@/agreed/prices'
import { dueInFull } from '@/agreed/refinedDue'
import { decimalText } from '@/core/decimalText'
import type { OrderDetail } from '@/models/OrderDetail'

/** Compares the number of chosen photos with what the package includes. */
export class PhotoSelectionCounter {
  readonly uneditedCount: number
  readonly refinementCount: number
  /** Chosen photos beyond those that the package includes. */
  readonly extraCount: number
  private readonly fee: number

  constructor(
    private readonly order: OrderDetail,
    readonly selectedCount: number,
    /** How many photos there are to choose from. */
    private readonly sentCount = 0,
  ) {
    const { refinement_numbers, negative_numbers, extra_refinement_per_price } = order
    this.uneditedCount = Number(negative_numbers) || sentCount
    this.refinementCount = Number(refinement_numbers) || 0
    this.extraCount = Math.max(0, selectedCount - this.refinementCount)
    this.fee = (this.extraCount * (fenOf(extra_refinement_per_price ?? '') ?? 0)) / 100
  }

  /** Empty unless fewer photos came than the package promises. */
  get sentText(): string {
    return this.sentCount < this.uneditedCount ? `已传${this.sentCount}张` : ''
  }

  /** The package's number of refined photos if too few unedited ones came to choose so many from. Else 0. */
  get lackedCount(): number {
    return dueInFull(this.sentCount, this.order)
  }

  /** How many photos were chosen beyond the package, and their price. Empty if none were. */
  get extraText(): string {
    if (this.extraCount === 0) return ''
    return `加片${this.extraCount}张 费用${decimalText(this.fee)}元`
  }

  /** Photos beyond the package are not paid in the app. */
  settlingText(partner: '摄影师' | '客户' = '摄影师'): string {
    return this.fee > 0 ? `请与${partner}直接结算` : ''
  }
}
