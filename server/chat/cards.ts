import { entryKinds } from '../../src/agreed/entryKinds.ts'
import { messageKinds } from '../../src/agreed/messageKinds.ts'
import { copyForChats } from '../files/picturesInUse.ts'
import { picturesOf, titleOf } from '../records/entryRecord.ts'
import type { Store } from '../store/store.ts'
import type { Entry } from '../tables/entries.ts'
import type { Picture } from '../tables/pictures.ts'
import { keepTogether } from './frame.ts'

/** An entry passed on in a chat, as phones write it. */
export function forwardCard({ tables }: Store, entry: Entry) {
  const author = tables.accounts.get(entry.author)
  const values = {
    username: entry.author,
    nid: entry.id,
    nid_type: entryKinds[entry.kind],
    title: titleOf(entry),
    photo: author?.photo ?? '',
    nickname: author?.nickname ?? '',
    place_name: 'placeName' in entry ? entry.placeName : '',
    forward_type: '0',
    img: picturesOf(entry)[0]?.url ?? '',
  }
  const given = Object.entries(values).filter(([, value]) => value !== '')
  const data = `{${given.map(([key, value]) => `${key}: ${keepTogether(value)}`).join(', ')}}`
  return { msgtype: messageKinds.forwardCard, data }
}

/** The bubble's box on a phone of usual width. */
const box = { width: 168.75, height: 150 }

/** A public picture as a message, and the address of its bytes. */
export function pictureMessage({ url, width, height }: Picture): [content: object, media: string] {
  const scale = Math.max(width / box.width, height / box.height)
  const size = [width, height].map((side) => Math.floor(side / scale)).join('#,@')
  return [{ msgtype: messageKinds.picture, other1: size }, copyForChats(url)]
}
