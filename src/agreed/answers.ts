/** What an answer of the server says: its `ret`. What users read of each stands in src/net/errorTexts.ts. */
export const Answer = {
  done: '90',
  seriesDeleted: '3001',
  /** Not to this caller, or not as things stand. */
  notAllowed: '4001',
  wrongCode: '4002',
  expiredCode: '4003',
  /** Something is missing in the request, cannot be read, or is too long. */
  unfit: '4004',
  /** There is no such user, or the staff have closed his account. */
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
  /** What it is about is not there, or not any more. */
  gone: '5003',
  unfitPassword: '5004',
  /** WeChat or Alipay have not confirmed it. */
  notConfirmed: '5005',
  /** Things have changed since he looked, or are not settled yet: he should look again. */
  outdated: '5006',
  followersOnly: '5008',
  /** Customer and photographer have not rated each other yet. */
  notBothRated: '5009',
} as const
export type Answer = (typeof Answer)[keyof typeof Answer]

/** What is said to the owner of an account that the staff have closed. The code alone may mean another fault of the user's name. */
export const closedAccount = '账号已封禁'
