/** What brings a customer to a series, by its code: it decides the banner and the price of the booking. */
export const BookingSource = {
  none: '0',
  /** The default. Its banner offers a cashback for sharing the series. */
  usual: '1',
  /** A direct-sale link of the photographer. */
  directSale: '2',
  /** A friend's recommendation. */
  friendsLink: '3',
  /** The discount on a first order. */
  firstOrder: '4',
} as const
export type BookingSource = (typeof BookingSource)[keyof typeof BookingSource]
