import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'
import { isPassword } from '../sessions.ts'
import type { Account } from '../tables.ts'

const failureWindow = 10 * 60 * 1000
const allowedFailures = 10

/** Accounts, profiles, follows and the lists of a user. */
export function usrArea(server: LocalServer) {
  const { store, sessions, clock } = server
  const { accounts, follows } = store.tables
  const ofMobile = accounts.indexBy((account) => account.mobile)
  const followersOf = follows.indexBy((follow) => follow.target)
  const followsOf = follows.indexBy((follow) => follow.follower)
  /** Times of failed logins, by number. */
  const failures = new Map<string, number[]>()

  /** A user as `viewer` sees him. His private fields go to himself alone. */
  function userRecord(account: Account, viewer: Account | undefined) {
    const record = {
      username: account.username,
      nickname: account.nickname,
      photo_url: account.photo,
      photo: account.photo,
      location: account.location,
      focus_cnt: String(followsOf(account.username).length),
      fans_cnt: String(followersOf(account.username).length),
      is_show_camerist: account.isPhotographer ? '1' : '0',
      do_focus: viewer && follows.has(`${viewer.username} ${account.username}`) ? '1' : '0',
    }
    return viewer?.username === account.username ? { ...record, ...privateFields(account) } : record
  }

  server.on('POST', '/usr/login/', 'guest', (call) => {
    const mobile = call.text('username')
    const now = clock.now()
    const recent = (failures.get(mobile) ?? []).filter((time) => now - time < failureWindow)
    const account = ofMobile(mobile)[0]
    // The right password is no help after too many wrong ones, and an unknown number sounds like a wrong password.
    if (recent.length >= allowedFailures || !account || !isPassword(account, call.text('password'))) {
      failures.set(mobile, [...recent, now])
      throw new Refusal('4006', '账号或密码错误')
    }
    if (account.isBanned) throw new Refusal('4005', '账号已封禁')
    failures.delete(mobile)
    sessions.begin(account, call.reply)
    return userRecord(account, account)
  })

  server.on('POST', '/usr/logout/', 'guest', (call) => {
    sessions.end(call.request, call.reply)
  })
}

function privateFields(account: Account) {
  const flag = (on: boolean) => (on ? '1' : '0')
  const [year, month, day] = account.birth.split('-')
  return {
    hpd: flag(account.password !== ''),
    phone: account.mobile,
    mobile: account.mobile,
    real_name: account.realName,
    email: account.email,
    birth: day ? `${year}年${month}月${day}日` : '',
    gender: account.gender,
    wechat: account.wechat,
    allow_fans_comment_me: flag(account.fansMayComment),
    allow_my_focus_at_me: flag(account.followedMayMention),
    dont_recommend_to_addr_book: flag(account.hiddenFromAddressBook),
  }
}
