/** What brings a customer to a series: it decides the banner and the price of the booking. */
export enum SeriesActivityType {
  None,
  /** Share for a cashback; as long as nothing else is known. */
  Activity_1,
  /** A direct-sale link of the photographer. */
  Activity_2,
  /** A friend's recommendation. */
  Activity_3,
  /** The discount on a first order. */
  Activity_4,
}

/**
 * The photographer whose direct-sale link was opened last, and when (milliseconds; 0: never). A series of his that is
 * opened soon after counts as found through that link.
 */
export const directSaleRecord = { camerist_id: '', time: 0 }
