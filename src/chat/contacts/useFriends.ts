import { useRef } from 'react'
import { readFilled } from '@/chat/tableList'
import { attempt } from '@/core/attempt'
import { within } from '@/core/within'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { fetchFriends } from '@/im/fetchLists'

const patience = 10_000

export const friendsFailed = '拉取好友失败'

/**
 * Fetches the friends. False: the server has not answered within `patience`. On a new phone this time begins only when the chats have been
 * fetched, which may take minutes.
 */
async function fetchInTime(): Promise<boolean> {
  const answer = await attempt('useFriends', async () => {
    const fetching = fetchFriends()
    await Promise.race([fetching, readFilled(ChatContactDao.listFriends)])
    await within(patience, fetching)
    return true
  })
  return answer === true
}

/**
 * The user's friends, for a list over the phone's table. The server is asked as well, because it does not tell when a
 * friendship has ended.
 */
export function useFriends() {
  const answer = useRef<Promise<boolean>>(undefined)

  const ask = () => {
    answer.current = fetchInTime()
    return answer.current
  }

  /** Returns the stored friends at once. If there are none, it waits for the server: the table may never have been filled. */
  const read = async () => {
    const known = await ChatContactDao.listFriends()
    if (known.length > 0) return known
    if (!(await (answer.current ?? ask()))) throw new Error(friendsFailed)
    return ChatContactDao.listFriends()
  }

  /** For a list that opens: asks the server, and loads without waiting for it. */
  const open = (load: () => Promise<unknown>) => {
    ask()
    return load()
  }

  return { ask, read, open }
}
