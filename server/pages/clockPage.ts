/*
 * Draws each order as a card with either a button for its next deadline or a text about what it
 * waits for. One click listener serves all the buttons: it posts the order's id and reloads the
 * page on success, so the new step always comes from the server and is never worked out in the
 * browser. On a refusal the button shows the message and can be pressed again.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { html, Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

/** An order on the page. `next`: what happens at its next deadline. Without one, the order waits for `waitsFor`. */
export interface ClockRow {
  /**
   * Travels through the button's `data-order` and is posted back as `order_id`.
   */
  id: string
  title: string
  item: string
  partner: string
  shoot: string
  /**
   * An address without a leading slash or a size, as the card adds both: `a/b.jpg` becomes
   * `/a/b.jpg_120x120`.
   */
  picture: string
  step: string
  /**
   * An empty text counts as none, and the card then shows `waitsFor` without a button.
   */
  next?: string
  waitsFor: string
}

/** The orders of the signed-in user, each with a button that lets its next deadline pass. */
export function clockPage(nickname: string | undefined, rows: readonly ClockRow[]): Markup {
  // A missing nickname means that nobody is signed in, and that hint takes precedence over the one
  // for an empty list.
  const hint = nickname
    ? rows.length > 0
      ? '点一下，订单马上走到下一个期限。'
      : '您没有进行中的订单。'
    : '请先在 Quovix 登录，再刷新本页。'
  return phonePage(
    '时钟',
    style,
    html`<header><h1>${nickname ? `${nickname}的订单` : '时钟'}</h1><p>${hint}</p></header>
<main>${new Markup(rows.map((row) => rowView(row).text).join(''))}</main>
<p class="brand">QUOVIX · 时钟</p>
<script>${script}</script>`,
  )
}

const rowView = ({ id, title, item, partner, shoot, picture, step, next, waitsFor }: ClockRow) => html`
<article>
  <img src="/${picture}_120x120" alt="" width="60" height="60">
  <div><h2>${title}</h2><p>${item}</p><p>${partner} · ${shoot}</p></div>
  <b>${step}</b>
  ${next ? html`<button class="button" data-order="${id}">${next}</button>` : html`<p class="waiting">${waitsFor}</p>`}
</article>`

/**
 * The code for success is filled in when the module loads, so the browser compares with the same
 * constant as the server code. The button is disabled before the request, because a second tap
 * could otherwise let another deadline pass. After success it stays disabled until the reload
 * replaces it. If the network fails, a reply with only `errmsg` takes the path of a refusal.
 */
const script = new Markup(`
document.addEventListener('click', async ({ target }) => {
  const order_id = target.dataset?.order
  if (!order_id) return
  target.disabled = true
  const headers = { 'content-type': 'application/json' }
  const reply = await fetch('/outside/clock/', { method: 'POST', headers, body: JSON.stringify({ order_id }) })
    .then((answer) => answer.json(), () => ({ errmsg: '网络异常，请重试' }))
  if (reply.ret === '${Answer.done}') return location.reload()
  target.disabled = false
  target.textContent = reply.errmsg || '请刷新后重试'
})
`)

/**
 * A plain string, since `phonePage` appends it to the shared style. Coming later, it wins over
 * shared rules of equal specificity, such as the padding of `.brand`.
 */
const style = `
body { padding: 28px 16px 24px; background: #f6f5f8 }
header { padding: 0 4px 20px }
h1 { font-size: 22px; font-weight: 600 }
header p { margin-top: 4px; color: #838383 }
article { display: grid; grid-template-columns: 60px 1fr auto; gap: 12px; align-items: center; margin-bottom: 12px; padding: 14px;
  border-radius: 14px; background: #fff; box-shadow: 0 4px 16px #54487f14 }
article img { border-radius: 8px; object-fit: cover; background: #eee }
article div { min-width: 0 }
h2 { overflow: hidden; font-size: 15px; font-weight: 500; white-space: nowrap; text-overflow: ellipsis }
article p { color: #838383; font-size: 13px }
b { align-self: start; color: #72659f; font-size: 13px; font-weight: 500 }
article > .button, .waiting { grid-column: 1 / -1 }
button.button { width: 100%; height: 44px; border: 0; border-radius: 22px; font-family: inherit; font-size: 15px; line-height: 44px; box-shadow: none; cursor: pointer }
.button:disabled { opacity: 0.5 }
.waiting { padding-top: 10px; border-top: 1px solid #f0eef4; text-align: center }
.brand { padding: 16px }
`
