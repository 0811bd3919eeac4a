import { html, Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

export interface WechatMessage {
  isForAll: boolean
  title: string
  description: string
  link: string
  picture: string
  isPoster: boolean
  sentAt: string
}

/** The latest messages, as friends would see them. A link opens what was shared. */
export function wechatPage(messages: readonly WechatMessage[]): Markup {
  const hint = messages.length > 0 ? '从 Quovix 分享到微信的内容，最新的在前。' : '还没有从 Quovix 分享过内容。'
  return phonePage(
    '微信',
    style,
    html`<header><h1>微信</h1><p>${hint}</p></header>
<main>${new Markup(messages.map((message) => messageView(message).text).join(''))}</main>`,
  )
}

function messageView({ isForAll, title, description, link, picture, isPoster, sentAt }: WechatMessage): Markup {
  const image = picture ? html`<img src="${picture}" alt="">` : ''
  const card = isPoster
    ? html`<figure>${image}</figure>`
    : html`<a href="${link}"><h2>${title}</h2><p>${description}</p>${image}</a>`
  return html`<article><small>${isForAll ? '朋友圈' : '微信好友'} · ${sentAt}</small>${card}</article>`
}

const style = `
body { padding: 28px 16px; background: #ededed }
header { padding: 0 4px 20px }
h1 { font-size: 22px; font-weight: 600 }
header p, small { color: #838383 }
article { margin-bottom: 20px }
small { display: block; margin-bottom: 6px; text-align: center }
a { display: grid; grid-template-columns: 1fr 60px; gap: 4px 12px; padding: 12px; border-radius: 8px; background: #fff }
h2 { grid-column: 1 / -1; font-size: 16px; font-weight: 400 }
a p { overflow: hidden; max-height: 60px; color: #838383; font-size: 13px; white-space: pre-line }
a img { width: 60px; height: 60px; border-radius: 4px; object-fit: cover }
figure img { display: block; width: 70%; border-radius: 8px }
`
