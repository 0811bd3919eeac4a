import { useRef } from 'react'
import { attempt } from '@/core/attempt'
import { within } from '@/core/within'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { fetchFriends } from '@/im/fetchLists'

const patience = 10_000

export const friendsFailed = '拉取好友失败'

/** Tells whether the server has answered. */
async function fetchInTime(): Promise<boolean> {
  const answer = await attempt('useFriends', () =>
    within(
      patience,
      fetchFriends().then(() => true),
    ),
  )
  return answer === true
}

/** The user's friends for a list over the phone's table. The server is asked first: nobody tells a phone that it has lost one. */
export function useFriends() {
  const answer = useRef<Promise<boolean>>(undefined)

  const ask = () => {
    answer.current = fetchInTime()
    return answer.current
  }

  /** Friends whom the phone knows do not wait for the answer. Without one, an empty table says nothing. */
  const read = async () => {
    const known = await ChatContactDao.listFriends()
    if (known.length > 0) return known
    if (!(await (answer.current ?? ask()))) throw new Error(friendsFailed)
    return ChatContactDao.listFriends()
  }

  /** For a list that opens. */
  const open = (load: () => Promise<unknown>) => {
    ask()
    return load()
  }

  return { ask, read, open }
}
