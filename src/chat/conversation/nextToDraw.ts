import type { ChatMessage } from '@/models/ChatMessage'

export interface DrawnMessages {
  readonly messages: readonly ChatMessage[]
  /** The list has changed above the row that is being read. */
  readonly shift: boolean
}

/**
 * The next list to draw on the way from `drawn` to `wanted`. `Virtualizer` keeps the row that is being read in place only if it
 * is told whether the list has grown above or below. So a list that has grown at both ends is drawn in two steps.
 */
export function nextToDraw(
  drawn: readonly ChatMessage[],
  wanted: readonly ChatMessage[],
  read: ChatMessage | undefined,
): DrawnMessages {
  const placeIn = (messages: readonly ChatMessage[]) => messages.findIndex(({ msgid }) => msgid === read?.msgid)
  const [before, after] = [placeIn(drawn), placeIn(wanted)]
  if (before < 0 || after < 0 || before === after) return { messages: wanted, shift: false }
  return { messages: [...wanted.slice(0, after), ...drawn.slice(before)], shift: true }
}
