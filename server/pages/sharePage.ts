/*
 * Draws the content of a shared link, or a notice that it no longer exists. Both pages lead into
 * the app with the query of the link, so the app can decide for itself what to open. The query is
 * turned into an address once, before the choice between the two pages.
 */
import type { Shared, ShareQuery } from './findShared.ts'
import { html, type Markup } from './html.ts'
import { phonePage } from './phonePage.ts'

/** What a shared link opens in a browser. Its button leads into the app, which gets the same query. */
export function sharePage(shared: Shared | undefined, query: ShareQuery): Markup {
  // Undefined for content that is gone, and for anything but an invitation with a valid inviter.
  const code = shared?.invitationCode
  // Spreading a missing code adds nothing. With the code "AB", a query of 1, 2, 3 and 4 becomes
  // `/?u=1&c=2&t=3&d=4&i=AB`.
  const app = `/?${new URLSearchParams({ ...query, ...(code && { i: code }) })}`
  return shared ? contentPage(shared, app) : gonePage(app)
}

/** Some users have no avatar, and the staff may have removed the pictures of an entry. */
const image = (address: string, size: string) => address && html`<img src="/${address}_${size}" alt="">`

/**
 * Without a picture the cover stays as an empty coloured area, since its height comes from the
 * style and not from the image.
 */
function contentPage({ picture, title, text, author }: Shared, app: string) {
  return phonePage(
    `${title} - Quovix`,
    style,
    html`<body>
<a class="cover" href="${app}">${image(picture, '860x860')}</a>
<main>
  ${author ? html`<p class="author">${image(author.photo, '96x96')}<span>${author.nickname}</span></p>` : ''}
  <h1>${title}</h1>
  <p class="text">${text}</p>
</main>
<footer>
  <a class="button" href="${app}">打开 Quovix 查看</a>
  <p class="brand">QUOVIX · 约一位懂你的摄影师</p>
</footer>
</body>`,
  )
}

/**
 * The button keeps the full query, although nothing was found for it here.
 */
function gonePage(app: string) {
  return phonePage(
    '内容已不存在 - Quovix',
    style,
    html`<body>
<main class="gone">
  <svg width="72" height="72" viewBox="0 0 72 72" fill="none" stroke="#b9aedb" stroke-width="3" stroke-linecap="round">
    <rect x="8" y="16" width="56" height="42" rx="8"/><path d="M10 50l15-15 11 11 9-8 17 15M18 8l36 0"/>
  </svg>
  <h1>内容已不存在</h1>
  <p class="text">它可能被作者收回了。去看看别的照片吧。</p>
</main>
<footer>
  <a class="button" href="${app}">打开 Quovix</a>
  <p class="brand">QUOVIX · 约一位懂你的摄影师</p>
</footer>
</body>`,
  )
}

/**
 * `main` is pulled up by 22px so that its round corners lie over the cover. The notice has no
 * cover, so `.gone` resets that margin. Long texts are cut after four lines. The inset in the
 * footer's padding has an effect because the viewport in `phonePage` is set to cover the whole
 * screen.
 */
const style = `
body { display: flex; flex-direction: column }
.cover { display: block; height: min(62vh, 118vw); background: #efecf7; overflow: hidden }
.cover img { width: 100%; height: 100%; object-fit: cover; display: block }
main { position: relative; flex: 1; margin-top: -22px; padding: 24px 24px 0; border-radius: 24px 24px 0 0; background: #fff }
.author { display: flex; align-items: center; gap: 10px; margin-bottom: 14px; color: #605957; font-size: 14px }
.author img { width: 36px; height: 36px; border-radius: 50%; background: #efecf7 }
h1 { font-size: 21px; line-height: 1.4; font-weight: 600; overflow-wrap: anywhere }
.text { margin-top: 8px; color: #838383; overflow-wrap: anywhere; display: -webkit-box; -webkit-box-orient: vertical;
  -webkit-line-clamp: 4; overflow: hidden }
.gone { margin: 0; padding-top: 26vh; text-align: center }
.gone h1 { margin-top: 20px }
footer { position: sticky; bottom: 0; padding: 20px 24px calc(20px + env(safe-area-inset-bottom)); background: #fff }
.brand { margin-top: 14px }
`
