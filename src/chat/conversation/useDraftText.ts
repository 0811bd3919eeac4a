import { useSyncExternalStore } from 'react'
import { chatDraft } from './chatDraft'

function watch(onChange: () => void) {
  const subscription = chatDraft.changes.subscribe(onChange)
  return () => subscription.unsubscribe()
}

/** The text in the field of a chat. */
export const useDraftText = (chatId = '') => useSyncExternalStore(watch, () => chatDraft.text(chatId))
