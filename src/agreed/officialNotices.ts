/** What the staff tell somebody, by the code that travels as `type`. Phones have the words. */
export const officialNotices = {
  /** Brings its own. */
  written: '0',
  certified: '1',
  notCertified: '2',
  paidOut: '3',
  notPaidOut: '4',
} as const
