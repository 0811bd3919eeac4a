import { html } from './html.ts'
import { phonePage } from './phonePage.ts'

/** Takes the place of the app's page in the App Store. */
export const storePage = () =>
  phonePage(
    'App 商店 - Quovix',
    `body { display: flex; flex-direction: column; justify-content: center; gap: 12px; padding: 24px; text-align: center }
img { margin: 0 auto; border-radius: 22px }
p { text-wrap: balance }
.button { margin-top: 20px }`,
    html`<body>
<img src="/icon-192.png" alt="" width="92" height="92">
<h1>Quovix</h1>
<p>这里代替手机上的应用商店。新版本已经准备好了。</p>
<a class="button" href="/">打开</a>
</body>`,
  )
