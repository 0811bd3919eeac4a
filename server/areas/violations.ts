import { ApplicationStatus } from '../../src/agreed/ApplicationStatus.ts'
import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { SeriesSection } from '../../src/agreed/seriesParts.ts'
import { type Call, Refusal } from '../call.ts'
import { removeComment } from '../entries/removeComment.ts'
import { removeEntry } from '../entries/removeEntry.ts'
import { discard } from '../files/discard.ts'
import type { LocalServer } from '../LocalServer.ts'
import { sendOrderCard } from '../orders/orderCards.ts'
import { settleOrdersOfBanned } from '../orders/settleOrdersOfBanned.ts'
import { applicationDraftId, giveUpApplication } from '../people/giveUpApplication.ts'
import { picturesOf } from '../records/entryRecord.ts'
import type { Entry } from '../tables/entries.ts'
import type { Picture } from '../tables/pictures.ts'
import type { Series } from '../tables/series.ts'

/** Deletions by the staff: entries, single pictures, accounts. Idempotent. */
export function violationsArea(server: LocalServer) {
  const { store, relations, sessions, ties, withdrawals } = server
  const { accounts, applications, drafts, entries, follows } = store.tables

  const deleteEntry = (key: string, kind: Entry['kind']) => (call: Call) => {
    const entry = entries.get(call.text(key))
    if (entry?.kind === kind) removeEntry(server, entry)
  }

  const deletions: Record<string, (call: Call) => void> = {
    works: deleteEntry('works_id', 'work'),
    series: deleteEntry('spu_id', 'series'),
    story: deleteEntry('story_id', 'story'),

    /** Albums of orders keep the picture: the customer has paid for it. */
    image(call) {
      const url = call.text('img_url')
      store.inOneGo(() => {
        for (const entry of entries.all()) {
          const left = withoutPicture(entry, url)
          if (!left) continue
          entries.put(left)
          discard(server, [{ url }])
        }
      })
    },

    user(call) {
      const account = accounts.get(call.text('user_id'))
      if (!account || account.isBanned) return
      const { username, isStaff } = account
      if (isStaff || username === call.me.username) throw new Refusal(Answer.notAllowed, '不能封禁管理人员')
      const application = applications.get(username)
      const isWaiting = application?.status === ApplicationStatus.waiting
      store.inOneGo(() => {
        accounts.put({ ...account, isBanned: true, bannedAt: server.clock.now(), photo: '' })
        // Delete the file, too: chats on phones still have its address.
        discard(server, [{ url: account.photo }])
        if (isWaiting) {
          applications.remove(username)
          // They include the identity card.
          discard(server, application.pictures)
        }
        const draft = drafts.get(applicationDraftId(username))
        if (draft) giveUpApplication(server, draft)
        // Else the banned user would still count among the followers of others.
        for (const follow of [...relations.followsOf(username), ...relations.followersOf(username)]) {
          follows.remove(`${follow.follower} ${follow.target}`)
        }
        ties.endFriendships(username)
        for (const comment of relations.commentsBy(username)) removeComment(server, comment)
        settleOrdersOfBanned(server, username)
        // Customers who have their photos get a week to confirm them: see `deadlineOf`.
        const toReceive = relations
          .ordersAsPhotographer(username)
          .filter(({ status }) => status === OrderStatus.toReceive)
        for (const order of toReceive) sendOrderCard(server, order, ['customer'])
        sessions.endAll(username, '账号已被停用', call.request)
      })
    },
  }

  // Again each minute: photos for a banned customer may arrive later, and customers may still accept those of a banned photographer.
  server.errands.everyMinute(() => {
    for (const account of relations.banned()) {
      settleOrdersOfBanned(server, account.username)
      withdrawals.askForBanned(account)
    }
  })

  server.on('DELETE', '/works/violation_delete/', 'staff', (call) => {
    const kind = call.text('vio_type')
    if (!Object.hasOwn(deletions, kind)) throw new Refusal(Answer.unfit, 'vio_type 无效')
    deletions[kind]?.(call)
  })
}

/** Undefined if the entry does not show the picture. */
function withoutPicture(entry: Entry, url: string): Entry | undefined {
  const others = (pictures: readonly Picture[]) => pictures.filter((picture) => picture.url !== url)
  if (entry.kind === 'series') {
    const sections = Object.entries(entry.sections) as [SeriesSection, Picture[]][]
    if (!sections.some(([, pictures]) => pictures.some((picture) => picture.url === url))) return undefined
    const left = sections.map(([section, pictures]) => [section, others(pictures)])
    const series: Series = { ...entry, sections: Object.fromEntries(left) }
    // A series without pictures goes off sale.
    return { ...series, isOnSale: series.isOnSale && picturesOf(series).length > 0 }
  }
  if (!entry.pictures.some((picture) => picture.url === url)) return undefined
  const pictures = others(entry.pictures)
  return entry.kind === 'article'
    ? { ...entry, pictures, body: withoutAddress(entry.body, url) }
    : { ...entry, pictures }
}

/** The body of an article names its pictures by their addresses. */
function withoutAddress(body: string, url: string): string {
  const blocks = JSON.parse(body) as { imgs?: string[] }[]
  return JSON.stringify(
    blocks.map((block) => (block.imgs ? { ...block, imgs: block.imgs.filter((address) => address !== url) } : block)),
  )
}
