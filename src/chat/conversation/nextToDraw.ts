import type { ChatMessage } from '@/models/ChatMessage'

export interface DrawnMessages {
  readonly messages: readonly ChatMessage[]
  /** They have changed above the row that is being read. */
  readonly shift: boolean
}

/**
 * The next list to draw on the way from one to another. The row that is being read keeps its place when `Virtualizer` knows
 * whether a list has grown above it or below: so a list that has grown at both ends is drawn in two steps.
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
