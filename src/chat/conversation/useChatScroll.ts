import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { VirtualizerHandle } from 'virtua'
import { isIos } from '@/platform/isIos'
import type { ChatMessageListBloc, MessagesState } from './ChatMessageListBloc'
import { type DrawnMessages, nextToDraw } from './nextToDraw'

/** In pixels: whoever is this near to the end is at it. */
const nearness = 24
/** The next page is asked for so many screens ahead. */
const screensAhead = 1.5

/** After so many frames without a change, all rows around a found message have been measured. */
const calmFrames = 10

const leftBelow = ({ scrollHeight, clientHeight, scrollTop }: HTMLElement) => scrollHeight - clientHeight - scrollTop

/**
 * Where a chat stands on the screen. Whoever is at its end stays there, whatever comes: a message, a picture, the keyboard.
 * Whoever reads further up stays where he is, until he writes something himself or leaves the field for it.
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
    // There `Virtualizer` takes it for a finger that scrolls, puts off its own corrections, and ends with no row at all.
    if (isIos()) rows.current?.scrollTo(frame.scrollHeight)
    else frame.scrollTop = frame.scrollHeight
  }

  /** After whatever may have moved the rows. */
  const settle = () => {
    const frame = scroller.current
    if (!frame) return
    if (place.current.isAtEnd) goToEnd(frame)
    // The end may be in sight before anybody scrolls: a found message is near it, or the chat is short.
    else if (hasNewest && !place.current.isHeld && leftBelow(frame) < nearness) stay(true)
    const { scrollTop, scrollHeight, clientHeight } = frame
    place.current.top = scrollTop
    if (scrollTop < clientHeight * screensAhead) bloc.loadMore('older')
    if (scrollHeight - scrollTop < clientHeight * (1 + screensAhead)) bloc.loadMore('newer')
  }

  const onScroll = () => {
    const frame = scroller.current
    if (!frame) return
    // What grows also puts the end out of sight. But only a finger leads up from where the rows have settled.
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
    // So much has come that it does not join what is here.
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

  // A busy phone takes a while to measure rows and to bring those around: the found message is held in sight until then.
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
