/*
 * Checks that two overlapping reads of an empty friends table both wait for the server and then
 * return its friends.
 */
import { expect, it, vi } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import type { ChatFrame } from '@/im/ChatFrame'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { ChatDatabase } from '@/im/database/ChatDatabase'
import { AppGlobals } from '@/models/AppGlobals'
import { useFriends } from './useFriends'

it('waits for the server’s answer when the table is empty, also if the list is read again meanwhile', async () => {
  AppGlobals.switchTablesTo('friends')
  // On a busy machine that takes longer than the hook waits for the server.
  await ChatDatabase.open()
  // Replaced by the promise's `resolve` on the next line, as an executor runs at once. The test
  // thus decides when the server answers.
  let answer = (_: ChatFrame) => {}
  vi.spyOn(ChatSocketManager, 'sendBusinessMessage').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const { result } = await renderHook(useFriends)
  // `open` stores its request before it reads, so the second read finds that request and waits for
  // it too.
  const reads = [result.current.open(result.current.read), result.current.read()]
  answer({ friends: [{ username: '210', nickname: '何川' }] })
  for (const friends of await Promise.all(reads)) expect(friends).toMatchObject([{ username: '210' }])
})
