import { html, Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

/** An order on that page. `next`: what time does with it; without it, it waits for `waitsFor`. */
export interface ClockRow {
  id: string
  title: string
  item: string
  partner: string
  shoot: string
  picture: string
  step: string
  next?: string
  waitsFor: string
}

/**
 * The orders of whoever is signed in, each with a button that lets its next deadline pass. `applied`: when he has sent the
 * application that is under review.
 */
export function clockPage(nickname: string | undefined, rows: readonly ClockRow[], applied?: string): Markup {
  const hint = nickname
    ? rows.length > 0
      ? '点一下，订单马上走到下一个期限。'
      : '您没有进行中的订单。'
    : '请先在 Quovix 登录，再刷新本页。'
  return phonePage(
    '时钟',
    style,
    html`<header><h1>${nickname ? `${nickname}的订单` : '时钟'}</h1><p>${hint}</p></header>
${applied ? applicationView(applied) : ''}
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

const applicationView = (applied: string) => html`
<form data-applied="${applied}">
  <div><h2>摄影师申请</h2><p>${applied} 提交</p></div>
  <b>审核中</b>
  <input name="fail_text" maxlength="200" placeholder="不通过的原因" aria-label="不通过的原因" required>
  <button class="button second" name="agree" value="0">不通过</button>
  <button class="button" name="agree" value="1" formnovalidate>通过</button>
</form>`

const script = new Markup(`
async function send(button, body) {
  button.disabled = true
  const headers = { 'content-type': 'application/json' }
  const reply = await fetch('/outside/clock/', { method: 'POST', headers, body: JSON.stringify(body) })
    .then((answer) => answer.json(), () => ({ errmsg: '网络异常，请重试' }))
  if (reply.ret === '90') location.reload()
  else {
    button.disabled = false
    button.textContent = reply.errmsg || '请刷新后重试'
  }
}
document.addEventListener('click', ({ target }) => {
  const order_id = target.dataset?.order
  if (order_id) send(target, { order_id })
})
document.addEventListener('submit', (event) => {
  event.preventDefault()
  const { target, submitter } = event
  const { value: agree } = submitter
  const { value: fail_text } = target.elements.fail_text
  const register_begin_tm = target.dataset.applied
  send(submitter, { register_begin_tm, agree, fail_text })
})
`)

const style = `
body { padding: 28px 16px 24px; background: #f6f5f8 }
header { padding: 0 4px 20px }
h1 { font-size: 22px; font-weight: 600 }
header p { margin-top: 4px; color: #838383 }
article, form { display: grid; grid-template-columns: 60px 1fr auto; gap: 12px; align-items: center; margin-bottom: 12px; padding: 14px;
  border-radius: 14px; background: #fff; box-shadow: 0 4px 16px #54487f14 }
form { grid-template-columns: 1fr 1fr }
form b { justify-self: end }
input { grid-column: 1 / -1; height: 44px; padding: 0 14px; border: 0; border-radius: 8px; background: #f6f5f8; font: inherit; font-size: 16px }
article img { border-radius: 8px; object-fit: cover; background: #eee }
article div { min-width: 0 }
h2 { overflow: hidden; font-size: 15px; font-weight: 500; white-space: nowrap; text-overflow: ellipsis }
article p, form p { color: #838383; font-size: 13px }
b { align-self: start; color: #72659f; font-size: 13px; font-weight: 500 }
article > .button, .waiting { grid-column: 1 / -1 }
button.button { width: 100%; height: 44px; border: 0; border-radius: 22px; font: 500 15px/44px inherit; box-shadow: none; cursor: pointer }
button.second { background: #efecf7; color: #72659f }
.button:disabled { opacity: 0.5 }
.waiting { padding-top: 10px; border-top: 1px solid #f0eef4; text-align: center }
.brand { padding: 16px }
`
