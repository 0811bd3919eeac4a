import { html, Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

export type Provider = 'alipay' | 'wechat'

/** The icon and the text that the user sees at the end. */
export type Ending = ['done' | 'later' | 'failed', text: string]

interface ProviderPage {
  provider: Provider
  title: string
  /** Sent along with the page's requests. */
  question: object
  /** By the code of the provider's answer. */
  endings: Record<string, Ending>
  /** What the app gets when the user closes the page, and when the connection broke after a request was sent. */
  replies: Record<'closed' | 'unknown', object>
  body: Markup
}

/**
 * A page of a payment provider, which the app shows in an iframe. It never navigates, because each navigation in a frame adds to the
 * browser's history. It sends requests by `fetch`, and tells the app by messages when it is ready, when it must not be closed, and how it
 * ended.
 *
 * A button with `data-sent` sends this value to the provider, as `result`. If it has `data-reply`, too, the app gets that value in place of
 * the answer of the provider. With `data-reply` alone, nothing is sent to the provider.
 */
export function providerPage({ provider, title, question, endings, replies, body }: ProviderPage): Markup {
  return phonePage(
    title,
    style,
    html`<body class="${provider}" data-page="${JSON.stringify({ question, endings, replies })}">
<header>
  <button aria-label="关闭" data-reply="${JSON.stringify(replies.closed)}">
    <svg viewBox="0 0 20 20" width="20" height="20"><path d="m4 4 12 12M16 4 4 16"/></svg>
  </button>
  <h1><img src="/assets/img/payment_${provider}.png" alt="" width="22" height="22">${title}</h1>
</header>
<main>${body}</main>
<div class="ending" role="status"><svg viewBox="0 0 64 64" width="72" height="72"><circle cx="32" cy="32" r="29"/><path/></svg><p></p></div>
<script>${script}</script>
</body>`,
  )
}

const script = new Markup(`
const { body } = document
const { question, endings, replies } = JSON.parse(body.dataset.page)
const signs = { done: 'm20 33 8 8 16-17', later: 'M32 18v15l9 6', failed: 'M32 18v18m0 8v.5' }
// Any origin may read it: the page knows only what the page around it has passed in.
const tell = (message) => parent.postMessage(message, '*')

const ask = (result) =>
  fetch(location.pathname, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ ...question, result }),
    signal: AbortSignal.timeout(20000),
  }).then((answer) => answer.json()).catch(() => replies.unknown)

const show = ([look, text]) => {
  body.dataset.step = look
  document.querySelector('.ending path').setAttribute('d', signs[look])
  document.querySelector('.ending p').textContent = text
}

document.addEventListener('click', async ({ target }) => {
  const { sent, reply } = target.closest('button')?.dataset ?? {}
  if (body.dataset.step || (!sent && !reply)) return
  body.dataset.step = 'busy'
  tell({ isBusy: true })
  const answer = sent && (await ask(sent))
  if (reply) return tell({ reply: JSON.parse(reply) })
  show(endings[answer.resultStatus ?? answer.errCode] ?? ['failed', '未能完成'])
  setTimeout(() => tell({ reply: answer }), 1000)
})
tell({ isReady: true })
`)

const style = `
body { --color: #3a7be0; --deep: #2f68c4; display: flex; flex-direction: column; background: #f4f6f9; color: #1f2733 }
.wechat { --color: #21a85b; --deep: #1b8f4c }
button { border: 0; background: none; color: inherit; font: inherit; cursor: pointer }
header { position: relative; flex: none; height: 52px; background: #fff }
header button { position: absolute; left: 4px; width: 48px; height: 52px; padding: 14px }
svg { display: block; fill: none; stroke: currentcolor; stroke-width: 1.8; stroke-linecap: round; stroke-linejoin: round }
h1 { display: flex; align-items: center; justify-content: center; gap: 8px; height: 100%; font-size: 17px; font-weight: 500 }
main { display: flex; flex: 1; flex-direction: column; padding: 12px 16px 20px }
.card { border-radius: 12px; background: #fff; box-shadow: 0 1px 2px #1f273308 }
.main { display: block; width: 100%; height: 50px; border-radius: 10px; background: var(--color); color: #fff; font-size: 17px; font-weight: 500 }
.main:active { background: var(--deep) }
.broken { padding-top: 30vh; text-align: center }
.ending { position: fixed; inset: 0; display: none; flex-direction: column; align-items: center; gap: 20px; padding-top: 30vh;
  background: #fff; font-size: 20px; font-weight: 500 }
.ending svg { color: var(--color); stroke-width: 3 }
[data-step] .ending { display: flex }
[data-step=busy] circle { stroke-dasharray: 130 60; animation: turn 0.9s linear infinite; transform-origin: center }
[data-step=done] circle { fill: var(--color) }
[data-step=done] path { stroke: #fff; stroke-width: 4.5; stroke-dasharray: 40; animation: draw 0.35s ease-out }
[data-step=later] svg { color: #e8a03a }
[data-step=failed] svg { color: #d9675a }
@keyframes turn { to { transform: rotate(1turn) } }
@keyframes draw { from { stroke-dashoffset: 40 } }
`
