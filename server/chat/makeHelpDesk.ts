import { messageKinds } from '../../src/agreed/messageKinds.ts'
import type { Ground } from '../ground.ts'
import { forwardCard, pictureMessage } from './cards.ts'
import type { Chat } from './chat.ts'
import { helpDesk } from './ties.ts'

const thinkingTime = 1000

const greeting = '您好，这里是官方客服。您的消息收到啦，预约、改期、退款或者挑选摄影师，都可以直接告诉我。'

/**
 * The official account answers every message with a text, a picture or a card in turn, so that one person alone can try a chat.
 * Returns the function to call when a user has written to it.
 */
export function makeHelpDesk({ chat, store, relations, errands }: Ground & { chat: Chat }): (username: string) => void {
  const { accounts, entries } = store.tables
  const answers = new Map<string, number>()

  const answer = (username: string) => {
    const me = accounts.get(helpDesk)
    const favourite = entries
      .all()
      .filter((entry) => entry.kind === 'work' && !relations.isGone(entry))
      .reduce((best, entry) => (relations.likesOf.count(entry.id) > relations.likesOf.count(best.id) ? entry : best))
    const picture = 'pictures' in favourite ? favourite.pictures[0] : undefined
    if (!me || !picture) return
    const turn = answers.get(username) ?? 0
    answers.set(username, turn + 1)
    const say = (content: object, media?: string) => chat.act(me, { cmd: 'one', to: username, ...content }, media)
    if (turn % 3 === 0) say({ msgtype: messageKinds.text, data: greeting })
    else if (turn % 3 === 1) say(...pictureMessage(picture))
    else say(forwardCard(store, favourite))
  }

  return (username) =>
    errands.later(thinkingTime, () => {
      // The user may have been banned meanwhile.
      if (!accounts.get(username)?.isBanned) answer(username)
    })
}
