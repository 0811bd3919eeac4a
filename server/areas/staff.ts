import { Answer } from '../../src/agreed/answers.ts'
import { entryKinds } from '../../src/agreed/entryKinds.ts'
import { longest } from '../../src/agreed/limits.ts'
import { payModes } from '../../src/agreed/payModes.ts'
import { Refusal } from '../call.ts'
import { helpDesk } from '../chat/ties.ts'
import { dayText, timeText } from '../clock.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import { sentAgain } from '../entries/sentAgain.ts'
import type { LocalServer } from '../LocalServer.ts'
import { moneyText } from '../money/moneyTexts.ts'
import { pageOf } from '../paging.ts'
import { soundsOfficial, usualNickname } from '../people/nickname.ts'
import { entryRecord } from '../records/entryRecord.ts'

/** Withdrawals, staff rights, broadcasts, and the figures of a day. `isStaff` is read from the account at each call. */
export function staffArea(server: LocalServer) {
  const { store, withdrawals, ledger, clock, relations, push, visits } = server
  const { accounts, entries, orders, broadcasts } = store.tables

  server.on('GET', '/usr/official_allow_bill/', 'staff', () =>
    withdrawals.waiting().map(({ username, purse, amount, askedAt, account, num }) => ({
      // The warning stands before the name, because the staff's list cuts off long lines at their end.
      nickname: `${accounts.get(username)?.isBanned ? '已停用，拒绝后不再申请：' : ''}${accounts.get(username)?.nickname ?? ''}`,
      photo: accounts.get(username)?.photo ?? '',
      username,
      money_cnt: moneyText(ledger.holds(`${purse} ${username}`)),
      pickup_money: moneyText(amount),
      pickup_tm: timeText(askedAt),
      pickup_type: payModes.alipay,
      card_no: account,
      pickup_num: num,
    })),
  )

  server.on('POST', '/usr/official_allow_bill/', 'staff', (call) => {
    const username = call.text('camerist_id')
    const withdrawal = withdrawals.waitingOf(username)
    const meant = call.optionalText('pickup_num') || withdrawal?.num
    if (!withdrawal || withdrawal.num !== meant) throw new Refusal(Answer.outdated, '该提现已处理')
    withdrawals.decide(withdrawal, call.flag('agree'))
  })

  server.on(
    'GET',
    '/main/add_official_staff/',
    'staff',
    (call) => accounts.get(call.text('username'))?.isStaff === true,
  )

  server.on('POST', '/main/add_official_staff/', 'staff', (call) => {
    const account = accounts.get(call.text('username'))
    if (!account || account.isBanned) throw new Refusal(Answer.noSuchUser, '没有此用户')
    server.lateRequests.refuse(call, `staff ${account.username}`)
    const isStaff = call.flag('agree')
    if (!isStaff && account.username === call.me.username) throw new Refusal(Answer.notAllowed, '不能取消自己的权限')
    store.inOneGo(() => {
      const changed = accounts.put({ ...account, isStaff })
      const { username, nickname, mobile } = changed
      // Only staff may have a nickname that sounds official, so a former member loses it. The help desk keeps its own.
      if (!isStaff && username !== helpDesk && soundsOfficial(server, nickname))
        accounts.put({ ...changed, nickname: usualNickname(mobile) })
    })
  })

  server.on('GET', '/web/server_jpush_works/', 'staff', (call) => {
    const wanted = call.text('day')
    const works = entries
      .all()
      .filter((entry) => entry.kind === 'work' && dayText(entry.publishedAt) === wanted && !relations.isGone(entry))
    return pageOf(call, works.sort(newestFirst)).map((work) => entryRecord(server, work, call.account))
  })

  server.on('POST', '/web/server_jpush_works/', 'staff', (call) => {
    const entry = entries.get(call.text('nid'))
    if (!entry || relations.isGone(entry)) throw new Refusal(Answer.gone, '内容不存在')
    const text = call.typedText('comment', longest.text)
    const earlier = sentAgain(server, broadcasts.all(), {
      at: (one) => one.at,
      isSame: (one) => one.entryId === entry.id && one.text === text,
    })
    if (earlier) return
    broadcasts.put({ entryId: entry.id, text, at: clock.now() })
    const work = { port: 'comment', id: entry.id, nid_type: entryKinds.work, status: '', nickname: '', photo_url: '' }
    // `for_all` notifies also while the app is open, for it shows broadcasts nowhere else.
    const extras = { ...work, for_all: '1' }
    push.notifyAll('all', { title: '官方推荐', content: text, extras })
  })

  server.on('GET', '/web/server_count/', 'staff', (call) => {
    const date = call.text('day')
    const visitors = visits.on(date)
    if (!visitors) return {}
    const isThen = (at: number | undefined) => at !== undefined && dayText(at) === date
    const isHere = (username: string) => accounts.get(username)?.isBanned === false
    const everybody = accounts.all().filter(({ username }) => isHere(username))
    const paid = orders.all().filter(({ paidAt }) => isThen(paidAt))
    const countOf = (list: readonly unknown[]) => String(list.length)
    return {
      day_time: date,
      new_join_cnt: countOf(everybody.filter(({ createdAt }) => isThen(createdAt))),
      new_register_cnt: countOf(everybody.filter(({ certifiedAt }) => isThen(certifiedAt))),
      new_series_cnt: countOf(
        entries
          .all()
          .filter(({ kind, publishedAt, author }) => kind === 'series' && isThen(publishedAt) && isHere(author)),
      ),
      new_order_cnt: countOf(paid),
      order_total_money: moneyText(paid.reduce((sum, { total }) => sum + total, 0)),
      pv: String(visitors.views),
      DAU: String(visitors.dayUsers),
      MAU: String(visitors.monthUsers),
      open_cnt: String(visitors.opens),
      all_user_cnt: countOf(everybody),
      all_camerist_cnt: countOf(everybody.filter(({ isPhotographer }) => isPhotographer)),
    }
  })
}
