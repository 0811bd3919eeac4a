import type { Account } from '../tables/people.ts'

/** The defaults of a new account. */
export const blankAccount: Account = {
  username: '',
  nickname: '',
  photo: '',
  location: '',
  mobile: '',
  password: '',
  isPhotographer: false,
  isStaff: false,
  isBanned: false,
  createdAt: 0,
  realName: '',
  email: '',
  birth: '',
  gender: '0',
  wechat: '',
  onlyFansComment: false,
  onlyFollowedMention: false,
  hiddenFromAddressBook: false,
}
