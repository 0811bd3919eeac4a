/** The codes in `ret` of the server's answers. Their texts for users are in src/net/errorTexts.ts. */
export const Answer = {
  done: '90',
  seriesDeleted: '3001',
  /** Not allowed for this user, or not in the present state. */
  notAllowed: '4001',
  wrongCode: '4002',
  expiredCode: '4003',
  /** Something is missing in the request, cannot be read, or is too long. */
  unfit: '4004',
  /** There is no such user, or the staff have closed the account. */
  noSuchUser: '4005',
  wrongPassword: '4006',
  notAMobile: '4007',
  mobileTaken: '4008',
  /** A picture or clip that is missing or cannot be read. */
  unfitPicture: '4009',
  unknownMobile: '4014',
  seriesOffSale: '4015',
  tooManyTries: '4016',
  signedOut: '4101',
  serverFault: '5000',
  unfitEmail: '5001',
  unfitPhone: '5002',
  /** What the request is about does not exist, or no longer. */
  gone: '5003',
  unfitPassword: '5004',
  /** WeChat or Alipay have not confirmed it. */
  notConfirmed: '5005',
  /** What the user has seen has changed since, or is not settled yet: the user should look again. */
  outdated: '5006',
  followersOnly: '5008',
  /** Customer and photographer have not rated each other yet. */
  notBothRated: '5009',
} as const
export type Answer = (typeof Answer)[keyof typeof Answer]

/** The text for the owner of an account that staff have closed. The app tells the case by it, as `noSuchUser` has other causes, too. */
export const closedAccount = '账号已封禁'
