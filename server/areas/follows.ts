import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'
import { flag } from '../records/values.ts'

export function followsArea(server: LocalServer) {
  const { store, clock, notices } = server
  const { follows, accounts } = store.tables

  server.on('POST', '/usr/my_focus/', 'user', (call) => {
    const { me } = call
    const target = call.text('focus_user')
    const key = `${me.username} ${target}`
    const isWanted = call.switched('focus', follows.has(key))
    if (!isWanted) follows.remove(key)
    else if (!follows.has(key)) {
      const user = accounts.get(target)
      if (!user || user.isBanned) throw new Refusal('4005', '没有此用户')
      if (target === me.username) throw new Refusal('4001', '不能关注自己')
      store.inOneGo(() => {
        follows.put({ follower: me.username, target, at: clock.now() })
        notices.followed(user, me)
      })
    }
    return { do_focus: flag(isWanted) }
  })
}
