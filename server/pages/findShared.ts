/*
 * Turns the query of a shared link into the picture and texts that the share page shows. The kind
 * of the link decides first, for people and invitations; everything else is looked up by id alone,
 * among circles and then among entries. Undefined means that there is nothing to show, because the
 * target is unknown, gone or banned. An invitation always gives a result, even without a valid
 * inviter.
 */
import { campaigns, codeText, invitationTexts } from '../../src/agreed/campaigns.ts'
import { entryKinds } from '../../src/agreed/entryKinds.ts'
import { linkKinds } from '../../src/agreed/linkKinds.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import type { Ground } from '../ground.ts'
import { circleRecord } from '../records/circleRecord.ts'
import { coversOf } from '../records/entryRecord.ts'
import type { Entry } from '../tables/entries.ts'
import type { Account } from '../tables/people.ts'

/** What a shared link leads to. */
export interface Shared {
  /**
   * Empty if there is none, and the share page then leaves out the image.
   */
  picture: string
  title: string
  text: string
  author?: Account
  /** Set when openings are counted. */
  entryId?: string
  /** The code that a new user registers with. */
  invitationCode?: string
}

/** The query of a shared link: `u` is the user who shares, `c` the owner, `t` the kind (`linkKinds`), and `d` the id. */
export interface ShareQuery {
  u: string
  c: string
  t: string
  d: string
}

/**
 * `u` is not needed to find the content. `c` matters only for links to people and invitations.
 */
export function findShared(server: Ground, { c, t, d }: ShareQuery): Shared | undefined {
  const { store, relations } = server
  // A link of a series kind without an id has no entry to show, so it shows its owner instead.
  if (t === linkKinds.person || (t.startsWith(entryKinds.series) && d === ''))
    return userShared(store.tables.accounts.get(c))
  // Here `d` names a campaign and not a record, so this must come before the lookups by id.
  if (t === linkKinds.invitation) return invitation(store.tables.accounts.get(c), d)
  // Any other link names an entry or a circle, whose id says enough.
  const circle = store.tables.circles.get(d)
  if (circle) {
    const cover = circleRecord(server, circle, undefined).imgs[0]?.img_url ?? ''
    return { picture: cover, title: `# ${circle.name}`, text: circle.description }
  }
  const entry = relations.findEntry(d)
  // An entry that is gone is treated like one that never existed.
  if (!entry || relations.isGone(entry)) return undefined
  const author = store.tables.accounts.get(entry.author)
  return {
    picture: coversOf(server, entry)[0]?.url ?? '',
    ...textsOf(entry),
    ...(author && { author }),
    entryId: entry.id,
  }
}

function userShared(account: Account | undefined): Shared | undefined {
  if (!account || account.isBanned) return undefined
  // Only the first comma is removed: "A,B" becomes "AB的摄影师".
  const text = account.isPhotographer ? `${account.location.replace(',', '')}的摄影师` : 'Ta 在 Quovix 记录生活'
  return { picture: account.photo, title: account.nickname, text }
}

/**
 * Any campaign other than the one for photographers gets the texts, picture and code for friends.
 */
function invitation(inviter: Account | undefined, campaign: string): Shared {
  const isForPhotographers = campaign === campaigns.photographers
  // The comparison with `false` also fails for a missing account, so unknown and banned inviters
  // are both dropped. The page then has no author and no code, and its text speaks of a friend's
  // code in general.
  const known = inviter?.isBanned === false ? inviter : undefined
  const invitationCode = isForPhotographers ? known?.photographerCode : known?.customerCode
  const { title, offer } = isForPhotographers ? invitationTexts.photographers : invitationTexts.friends
  return {
    picture: demoPicture(isForPhotographers ? 'invite-2.jpg' : 'invite-1.jpg', 0).url,
    title,
    text: invitationCode ? codeText(offer, invitationCode) : `凭好友的邀请码注册${offer}。`,
    ...(known && { author: known }),
    ...(invitationCode && { invitationCode }),
  }
}

/**
 * A post has no title, so its text takes that place and the text below stays empty.
 */
function textsOf(entry: Entry): { title: string; text: string } {
  switch (entry.kind) {
    case 'series':
      return { title: entry.form.title, text: entry.form.desc }
    case 'article':
      return { title: entry.title, text: firstParagraph(entry.body) }
    case 'post':
      return { title: entry.text, text: '' }
    default:
      return { title: entry.title, text: entry.text }
  }
}

/**
 * The body is a JSON array of blocks. Blocks whose content is not a string are skipped, so
 * `[{"content":[]},{"content":"Hi"}]` gives "Hi", and a body without any such text gives an empty
 * string.
 */
function firstParagraph(body: string): string {
  const blocks = JSON.parse(body) as { content?: unknown }[]
  return String(blocks.find((block) => typeof block.content === 'string')?.content ?? '')
}
