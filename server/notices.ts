import type { LocalServer } from './app.ts'
import type { Account, Notice } from './tables.ts'

const person = ({ username, nickname, photo }: Account) => ({
  username,
  nickname: keepTogether(nickname),
  photo_url: photo,
})

/** Phones keep notices as one line and split it at ", " and ": ". The no-break space looks the same. */
const keepTogether = (text: string) => text.replace(/([,:]) /g, '$1\u00a0')

/** Tells users what others did about them. The notices wait in the store until the chat's socket takes them along. */
export class Notices {
  constructor(private readonly server: LocalServer) {}

  /** Nobody is told about himself. Values without content are left out: a key that is there means something. */
  tell(to: string, ctrl: string, from: Account, data: Record<string, string>) {
    if (to === from.username) return
    const all = { from_username: from.username, from_nickname: from.nickname, from_photo: from.photo, ...data }
    const given = Object.entries(all).filter(([, value]) => value !== '')
    this.put({ to, ctrl, data: Object.fromEntries(given.map(([key, value]) => [key, keepTogether(value)])) })
  }

  /** Two follow each other now. */
  tellFriends(one: Account, other: Account) {
    this.put({ to: one.username, ctrl: 'addf_focus', friend: person(other) })
    this.put({ to: other.username, ctrl: 'addf_focus', friend: person(one) })
  }

  private put(notice: Omit<Notice, 'id' | 'at'>) {
    const { ids, clock, store } = this.server
    store.tables.notices.put({ id: String(ids.nextNumber('notice')), at: clock.now(), ...notice })
  }
}
