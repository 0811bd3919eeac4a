/*
 * Shows the QR code and lets a script ask the server about the token until the login is settled.
 * The script records the outcome in `data-state` on the body, and the style reacts to it by
 * covering or fading the code.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { html, Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

/** The web login: shows a QR code, and waits until a user has scanned it and agreed on the phone. */
export function webLoginPage(code: Markup, token: string): Markup {
  return phonePage(
    '登录 Quovix 网页版',
    style,
    html`<body data-token="${token}">
<main>
  <div class="code">${code}<a class="again" href="">二维码已过期<br><b>点击刷新</b></a></div>
  <h1>打开手机上的 Quovix</h1>
  <p class="text">点击首页右上角的扫一扫，扫描二维码登录</p>
</main>
<p class="brand">QUOVIX · 约一位懂你的摄影师</p>
<script>${script}</script>
</body>`,
  )
}

/**
 * The next request is scheduled only after the last one has ended, so a slow network never piles
 * them up. A failed request counts as an empty reply and is repeated after a second. Polling stops
 * for good when the code has expired or when `data` arrives, since neither branch sets a timer.
 */
const script = new Markup(`
const { body } = document
const ask = async () => {
  const asked = fetch('/w/login/state/?token=' + body.dataset.token, { headers: { accept: 'application/json' } })
  const reply = await asked.then((answer) => answer.json(), () => ({}))
  if (reply.ret === '${Answer.gone}') {
    body.dataset.state = 'old'
    return
  }
  if (!reply.data) {
    setTimeout(ask, 1000)
    return
  }
  body.dataset.state = 'done'
  document.querySelector('h1').textContent = '已登录'
  document.querySelector('.text').textContent = reply.data.nickname
}
ask()
`)

/**
 * `.again` lies over the code but stays hidden until the state is "old". Its empty `href` loads
 * the same address again.
 */
const style = `
body { display: flex; flex-direction: column; text-align: center }
main { flex: 1; padding: 18vh 24px 0 }
.code { position: relative; width: 220px; margin: 0 auto 32px; padding: 8px; border-radius: 24px; box-shadow: 0 12px 40px #54487f29 }
.code svg { display: block }
.again { position: absolute; inset: 0; display: none; align-content: center; border-radius: 24px; background: #fffffff2 }
.again b { color: #72659f; font-weight: 500 }
[data-state=old] .again { display: grid }
[data-state=done] .code svg { opacity: 0.06 }
[data-state=done] .code::after { content: "✓"; position: absolute; inset: 0; color: #72659f; font-size: 96px; line-height: 236px }
h1 { font-size: 21px; font-weight: 600 }
.text { margin-top: 8px; color: #838383 }
.brand { padding: 24px }
`
