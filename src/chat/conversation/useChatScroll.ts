import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { VirtualizerHandle } from 'virtua'
import { isIos } from '@/platform/isIos'
import type { ChatMessageListBloc, MessagesState } from './ChatMessageListBloc'
import { type DrawnMessages, nextToDraw } from './nextToDraw'

/** In pixels: the list counts as scrolled to the end when this near to it. */
const nearness = 24
/** How many screens ahead the next page is loaded. */
const screensAhead = 1.5

/** After so many frames without a change, all rows around a found message have been measured. */
const calmFrames = 10

const leftBelow = ({ scrollHeight, clientHeight, scrollTop }: HTMLElement) => scrollHeight - clientHeight - scrollTop

/**
 * The scroll position of a chat. At its end it stays there, whatever comes: a message, a picture, the keyboard. Further up the
 * rows stay in place, until the user writes something or leaves the field.
 */
export function useChatScroll(bloc: ChatMessageListBloc, state: MessagesState, startMessageId?: string) {
  const { messages, hasNewest, returns } = state
  const scroller = useRef<HTMLDivElement>(null)
  const rows = useRef<VirtualizerHandle>(null)
  const [drawn, setDrawn] = useState<DrawnMessages>({ messages, shift: false })
  const place = useRef({ isAtEnd: !startMessageId, isHeld: startMessageId !== undefined, top: 0, returns })

  const stay = (atEnd: boolean) => {
    place.current.isAtEnd = atEnd
  }

  const goToEnd = (frame: HTMLElement) => {
    // On iOS `Virtualizer` takes a change of `scrollTop` for a scrolling finger, puts off its own corrections, and ends up with
    // no rows at all.
    if (isIos()) rows.current?.scrollTo(frame.scrollHeight)
    else frame.scrollTop = frame.scrollHeight
  }

  /** Corrects the position after anything that may have moved the rows. */
  const settle = () => {
    const frame = scroller.current
    if (!frame) return
    if (place.current.isAtEnd) goToEnd(frame)
    // The end may be in sight before the user scrolls: a found message is near it, or the chat is short.
    else if (hasNewest && !place.current.isHeld && leftBelow(frame) < nearness) stay(true)
    const { scrollTop, scrollHeight, clientHeight } = frame
    place.current.top = scrollTop
    if (scrollTop < clientHeight * screensAhead) bloc.loadMore('older')
    if (scrollHeight - scrollTop < clientHeight * (1 + screensAhead)) bloc.loadMore('newer')
  }

  const onScroll = () => {
    const frame = scroller.current
    if (!frame) return
    // Rows that grow put the end out of sight, too. But only the user's finger scrolls above the last settled position.
    if (place.current.isHeld) return settle()
    if (leftBelow(frame) < nearness) stay(hasNewest)
    else if (frame.scrollTop < place.current.top) stay(false)
    settle()
  }

  useLayoutEffect(() => {
    if (drawn.messages === messages) return
    const first = rows.current?.findItemIndex(rows.current.scrollOffset) ?? 0
    setDrawn(nextToDraw(drawn.messages, messages, drawn.messages[first]))
  }, [drawn, messages])

  // biome-ignore lint/correctness/useExhaustiveDependencies: after each drawing of other messages
  useLayoutEffect(() => {
    if (returns !== place.current.returns) stay(true)
    place.current.returns = returns
    // More than a page has come, and does not join the rows that are here: load the end.
    if (place.current.isAtEnd && !hasNewest) bloc.load()
    settle()
  }, [drawn, hasNewest, returns])

  const showFound = useEffectEvent(() => {
    const found = drawn.messages.findIndex(({ msgid }) => msgid === startMessageId)
    if (found >= 0) rows.current?.scrollToIndex(found, { align: 'center' })
  })
  const settleFound = useEffectEvent(() => {
    place.current.isHeld = false
    settle()
  })

  // Keep the found message in sight until the rows around it are loaded and measured, which takes a while on a busy phone.
  useLayoutEffect(() => {
    const frame = scroller.current
    if (!frame || !place.current.isHeld) return
    let [calm, next, before] = [0, 0, '']
    const hold = () => {
      if (place.current.isAtEnd || calm === calmFrames) return settleFound()
      showFound()
      const now = `${frame.scrollTop} ${frame.scrollHeight}`
      calm = now === before ? calm + 1 : 0
      before = now
      next = requestAnimationFrame(hold)
    }
    const letGo = () => {
      cancelAnimationFrame(next)
      place.current.isHeld = false
    }
    hold()
    for (const touch of ['pointerdown', 'wheel']) frame.addEventListener(touch, letGo, { once: true, passive: true })
    return letGo
  }, [])

  return { scroller, rows, drawn, onScroll, settle }
}
