/*
 * Plants the accounts: named staff, photographers and customers with two tickets each, then a
 * crowd of quiet accounts without tickets. Named accounts are layered from accountOf, the details
 * of their group and particulars, while quiet ones are built straight from blankAccount. Random
 * details come from the shared garden.chance, so adding, dropping or moving a draw changes the
 * values drawn after it.
 */
import { wechatUsers } from '../areas/wechatUsers.ts'
import { day } from '../clock.ts'
import { cities } from '../map/places.ts'
import { blankAccount } from '../people/blankAccount.ts'
import { welcomeTicket } from '../people/welcomeTicket.ts'
import type { Account } from '../tables/people.ts'
import { daysAgo, type Garden } from './garden.ts'
import { customers, type Person, photographers, quietCount, quietNickname, staff } from './people.ts'

/** The password of all accounts, `Quovix2026`, as `hashPassword` stores it. */
const password = '5175f0a1c2d3e4b5968778695a4b3c2d:4a75a54d3580ca117eac78ee3de456101bac993f15b1e673a0dede1a83d99878'
/**
 * This photographer was certified 5 days ago, where the others lie 420 to 700 days back.
 */
export const newcomer = '100000212'

/** Details of single accounts, such as invitation codes. */
const particulars: Record<string, Partial<Account>> = {
  '100000201': { customerCode: 'L3W8NA', photographerCode: 'J6R2VT' },
  '100000208': { invitedWith: 'J6R2VT' },
  '100000212': { invitedWith: 'J6R2VT' },
  '100000204': { onlyFansComment: true },
  '100000205': { onlyFollowedMention: true },
  '100000301': { wechat: wechatUsers[0]?.nickname, wechatOpenid: wechatUsers[0]?.openid, customerCode: 'F5Y7HD' },
  '100000302': { password: '', invitedWith: 'F5Y7HD' },
  '100000308': { invitedWith: 'F5Y7HD' },
  '100000304': { invitedWith: 'K2M9XR' },
  '100000305': { invitedWith: 'K2M9XR' },
  '100000303': { customerCode: 'K2M9XR', photographerCode: 'P7H3QD' },
}

/**
 * Index 0 gives 100500001. Callers must keep the index below quietCount to reach a planted
 * account.
 */
export const quietUsername = (index: number) => String(100500001 + index)

export function plantPeople(garden: Garden) {
  const { store, now, chance, ids } = garden
  const { accounts, tickets } = store.tables
  const plant = (people: Person[], more: (person: Person) => Partial<Account>) => {
    for (const person of people) {
      // Later spreads win, so an entry in particulars overrides both the group's values and the
      // defaults.
      const account = { ...accountOf(person), ...more(person), ...particulars[person.username] }
      accounts.put(account)
      const ticket = welcomeTicket(ids.next('K'), account.username, now - 30 * day)
      tickets.put(ticket)
      // The second ticket copies the first, so it needs an id of its own to be a separate row.
      tickets.put({ ...ticket, id: ids.next('K'), title: '老友礼券', picture: 'files/seed/ticket-2.jpg' })
    }
  }
  plant(staff, () => ({ isStaff: true, createdAt: now - 900 * day }))
  plant(photographers, ({ username, realName }) => {
    const certifiedAt = daysAgo(garden, username === newcomer ? 5 : chance.whole(420, 700))
    const email = `${username}@quovix.example`
    return { isPhotographer: true, certifiedAt, createdAt: certifiedAt - 20 * day, email, realName }
  })
  plant(customers, () => ({ createdAt: daysAgo(garden, chance.whole(60, 400)) }))

  const places = Object.values(cities)
  for (let index = 0; index < quietCount; index++) {
    const username = quietUsername(index)
    // Six digits name the face here, as three would repeat for user names 1000 apart. The power of
    // 1.5 crowds sign-ups towards the present: a draw of 0.25 becomes 0.125, or 75 of the 600
    // days.
    accounts.put({
      ...blankAccount,
      username,
      nickname: quietNickname(index),
      photo: `files/seed/face-${username.slice(-6)}.jpg`,
      location: chance.pick(places).location,
      createdAt: Math.floor(now - chance.next() ** 1.5 * 600 * day),
    })
  }
}

/**
 * The city is taken out of the person because the account stores its location instead. User name
 * 100000301 gives face-301.jpg and a mobile number ending in 301.
 */
function accountOf({ city, ...person }: Person): Account {
  const digits = person.username.slice(-3)
  return {
    ...blankAccount,
    ...person,
    photo: `files/seed/face-${digits}.jpg`,
    location: cities[city].location,
    mobile: `12000000${digits}`,
    password,
  }
}
