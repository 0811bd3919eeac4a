/** The notices that staff send to a user, by their code in `type`. The app has their texts. */
export const officialNotices = {
  /** Written by the staff: it brings its own text. */
  written: '0',
  certified: '1',
  notCertified: '2',
  paidOut: '3',
  notPaidOut: '4',
} as const
