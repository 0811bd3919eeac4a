import { ApplicationStatus } from '../../src/agreed/ApplicationStatus.ts'
import { day, hour } from '../clock.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import { photoName } from '../drawing/photoNames.ts'
import type { Application } from '../tables/people.ts'
import type { Garden } from './garden.ts'

/** Photos from this number on are in no entry and no order. */
const firstPhoto = 9001

/** One waits for the staff, and one was refused, which a notice tells the user. */
const rows: [username: string, days: number, particulars: Partial<Application>][] = [
  ['100000308', 0.8, { status: ApplicationStatus.waiting, address: '江苏省,苏州市' }],
  [
    '100000307',
    3,
    {
      status: ApplicationStatus.refused,
      address: '山东省,青岛市',
      failText: '作品数量不足，请补充至少五张不同风格的原创作品后重新提交。',
    },
  ],
]

export function plantApplications({ store, now }: Garden) {
  const { accounts, applications } = store.tables
  rows.forEach(([username, days, particulars], index) => {
    const account = accounts.get(username)
    if (!account) throw new Error(`No account ${username}`)
    const { realName, email, birth, gender } = account
    const sentAt = now - days * day
    // The identity card, and as many works as are allowed.
    const pictures = Array.from({ length: 12 }, (_, place) =>
      demoPicture(photoName(firstPhoto + index * 12 + place), sentAt - hour),
    )
    applications.put({
      ...{ username, sentAt, realName, email, birth, gender, homepage: '', failText: '', task: '' },
      ...{ status: ApplicationStatus.waiting, address: '' },
      ...particulars,
      // After a refusal the identity card is deleted.
      pictures: particulars.status === ApplicationStatus.refused ? pictures.slice(2) : pictures,
    })
  })
}
