import { useRef } from 'react'
import { attempt } from '@/core/attempt'
import { within } from '@/core/within'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { fetchFriends } from '@/im/fetchLists'

const patience = 10_000

export const friendsFailed = '拉取好友失败'

/** The user's friends for a list over the phone's table. The server is asked first: nobody tells a phone that it has lost one. */
export function useFriends() {
  const isAnswered = useRef(true)

  /** Tells whether the server has answered. */
  const ask = async () => {
    const answer = await attempt('useFriends', () =>
      within(
        patience,
        fetchFriends().then(() => true),
      ),
    )
    isAnswered.current = answer === true
    return isAnswered.current
  }

  /** An empty table says nothing without an answer. */
  const read = async () => {
    const friends = await ChatContactDao.listFriends()
    if (friends.length === 0 && !isAnswered.current) throw new Error(friendsFailed)
    return friends
  }

  /** For a list that opens: friends whom the phone knows do not wait for the answer. */
  const open = async (load: () => Promise<unknown>) => {
    const asked = ask()
    if ((await ChatContactDao.listFriends()).length === 0) await asked
    await load()
  }

  return { ask, read, open }
}
