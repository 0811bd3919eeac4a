/*
 * Keeps the people of a chat up to date: it starts with the list that the page was given, and
 * reads the stored one after opening and after each change that concerns people.
 */
import { useEffect, useState } from 'react'
import { filter, startWith, switchMap } from 'rxjs'
import { attempt } from '@/core/attempt'
import { type ChatChange, ChatSocketManager } from '@/im/ChatSocketManager'
import { readMembers } from '@/im/openChat'
import type { ChatConversation } from '@/models/ChatConversation'

const concernsPeople = (change: ChatChange) =>
  change.kind === 'offline' || (change.kind === 'frame' && change.members !== undefined)

/** The chat and its people, as they are now. */
export function useMembers(given: ChatConversation[]): ChatConversation[] {
  const [members, setMembers] = useState(given)
  const chat = given[0]
  useEffect(() => {
    if (!chat) return
    // `switchMap` drops a read that is still running when the next change comes, so an older
    // result cannot replace a newer one.
    const subscription = ChatSocketManager.changes
      .pipe(
        filter(concernsPeople),
        // They may have changed while the page was opening.
        startWith(undefined),
        switchMap(async () => attempt('useMembers', () => readMembers(chat))),
      )
      .subscribe((present) => present?.length && setMembers(present))
    return () => subscription.unsubscribe()
  }, [chat])
  return members
}
