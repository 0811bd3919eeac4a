/*
 * Lists text messages as bubbles, each under its number and time, or says that none have been
 * sent.
 */
import { html, Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

export interface TextMessage {
  mobile: string
  text: string
  /**
   * Shown as it is, so the caller has to pass a readable time.
   */
  sentAt: string
}

/** The latest text messages, as the phones they went to would show them. */
export function smsPage(messages: readonly TextMessage[]): Markup {
  // The hint promises that the latest message comes first, but nothing is sorted here: the caller
  // must pass the messages in that order.
  const hint = messages.length > 0 ? '从 Quovix 发出的短信，最新的在前。' : '还没有发出过短信。'
  return phonePage(
    '短信',
    style,
    html`<header><h1>短信</h1><p>${hint}</p></header>
<main>${new Markup(messages.map((message) => messageView(message).text).join(''))}</main>`,
  )
}

/**
 * The parts are plain strings and so are escaped: a `<` in a message is shown as that sign.
 */
const messageView = ({ mobile, text, sentAt }: TextMessage) =>
  html`<article><small>${mobile} · ${sentAt}</small><p>${text}</p></article>`

const style = `
body { padding: 28px 16px; background: #f6f5f8 }
header { padding: 0 4px 20px }
h1 { font-size: 22px; font-weight: 600 }
header p, small { color: #838383 }
article { margin-bottom: 20px }
small { display: block; margin: 0 4px 6px }
article p { width: fit-content; padding: 10px 14px; border-radius: 4px 18px 18px; background: #fff }
`
